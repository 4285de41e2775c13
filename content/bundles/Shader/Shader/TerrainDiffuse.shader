shader Terrain/Diffuse
color _Color #FFFFFF
texture _Control white
texture _Splat0 white
texture _Splat1 white
texture _Splat2 white
texture _Splat3 white
---
#define PAINTED
#include <Surface.glsl>
#include "./Splat.glsl"

#ifdef FRAGMENT
void paint(inout Surface surface) { surface.colour.rgb *= splatted(); }
#endif
