// A SceneNormalController chooses between this and Terrain/Diffuse, and sets the keyword.
shader Terrain/Bumped
color _Color #FFFFFF
texture _Control white
texture _Splat0 white
texture _Splat1 white
texture _Splat2 white
texture _Splat3 white
texture _BumpMap clear
keywords ENABLE_NORMAL
---
#define PAINTED
#include <Surface.glsl>
#include "./Splat.glsl"
#include "./Bump.glsl"

#ifdef FRAGMENT
void paint(inout Surface surface)
{
    surface.colour.rgb *= splatted();
#ifdef ENABLE_NORMAL
    surface.normal = bumped(surface.normal, texture(_BumpMap, uv * _BumpMap_Tiling.xy + _BumpMap_Tiling.zw));
#endif
}
#endif
