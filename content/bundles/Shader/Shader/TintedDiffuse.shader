// The same body as with Rimlight, plain.
shader _TT(color)/Diffuse
color _Color #FFFFFF
texture _MainTex white
---
#define PAINTED
#include <Surface.glsl>

#ifdef FRAGMENT
void paint(inout Surface surface)
{
    surface.colour.rgb *= toLinear(texture(_MainTex, uv * _MainTex_Tiling.xy + _MainTex_Tiling.zw).rgb);
}
#endif
