// A textured body with a shining outline.
shader _TT/Rimlight
color _Color #FFFFFF
texture _MainTex white
color _RimColor #FFED00
float _RimPower 2.5
float _TintDiffuse 0  // how much of the rim's colour the whole body takes
---
#define PAINTED
#include <Surface.glsl>

#ifdef FRAGMENT
void paint(inout Surface surface)
{
    float edge = 1.0 - clamp(dot(surface.normal, normalize(eye - position)), 0.0, 0.999);
    surface.colour.rgb *= toLinear(texture(_MainTex, uv * _MainTex_Tiling.xy + _MainTex_Tiling.zw).rgb);
    surface.shine = toLinear(_RimColor.rgb) * (1.5 * pow(edge, _RimPower) + _TintDiffuse * surface.colour.rgb);
}
#endif
