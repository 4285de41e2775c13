// For a face in close-up: a fill light from the eye, and a warm rim that parts the speaker from the street.
shader Kit/Portrait
color _Color #FFFFFF
color _RimColor #FFC98A
float _Fill 0.22
---
#define PAINTED
#include <Surface.glsl>

#ifdef FRAGMENT
void paint(inout Surface surface)
{
    float facing = clamp(dot(surface.normal, normalize(eye - position)), 0.0, 0.999);
    surface.shine = surface.colour.rgb * _Fill * facing + toLinear(_RimColor.rgb) * 0.25 * pow(1.0 - facing, 4.0);
}
#endif
