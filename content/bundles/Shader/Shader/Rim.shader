// A body whose outline shines: one that is chosen, or has just been hit.
shader Kit/Rim
color _Color #FFFFFF
color _RimColor #FFED00
float _RimPower 2.5
float _TintDiffuse 0  // how much of the rim's colour the whole body takes
---
#define PAINTED
#include <Surface.glsl>

#ifdef FRAGMENT
void paint(inout Surface surface)
{
    vec3 rim = toLinear(_RimColor.rgb);
    float edge = 1.0 - clamp(dot(surface.normal, normalize(eye - position)), 0.0, 0.999);
    surface.shine = rim * (1.5 * pow(edge, _RimPower) + _TintDiffuse * dot(surface.colour.rgb, vec3(0.5)));
}
#endif
