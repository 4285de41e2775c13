// Any model as if it were carved from plain wood: only the light and dark of its colours remain.
shader Kit/Wood
color _Color #FFFFFF
---
#define PAINTED
#include <Surface.glsl>

#ifdef FRAGMENT
void paint(inout Surface surface)
{
    surface.colour.rgb = vec3(0.40, 0.22, 0.09) * (0.45 + dot(surface.colour.rgb, vec3(0.4)));
}
#endif
