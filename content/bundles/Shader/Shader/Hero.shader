// The local player: a thread of lantern light round the outline, so that one finds oneself in a crowd and by night.
shader Kit/Hero
color _Color #FFFFFF
---
#define PAINTED
#include <Surface.glsl>

#ifdef FRAGMENT
void paint(inout Surface surface)
{
    float edge = 1.0 - clamp(dot(surface.normal, normalize(eye - position)), 0.0, 1.0);
    surface.shine = surface.colour.rgb * 0.08 + vec3(0.30, 0.20, 0.08) * edge * edge * edge;
}
#endif
