// What a ModelNormalController gives its material at the highest quality, in place of Mobile/Diffuse.
shader Mobile/Bumped Diffuse
color _Color #FFFFFF
texture _MainTex white
texture _BumpMap clear
---
#define PAINTED
#include <Surface.glsl>
#include "./Bump.glsl"

#ifdef FRAGMENT
void paint(inout Surface surface)
{
    surface.colour.rgb *= toLinear(texture(_MainTex, uv * _MainTex_Tiling.xy + _MainTex_Tiling.zw).rgb);
    surface.normal = bumped(surface.normal, texture(_BumpMap, uv * _BumpMap_Tiling.xy + _BumpMap_Tiling.zw));
}
#endif
