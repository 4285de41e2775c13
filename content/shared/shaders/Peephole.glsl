// A surface with a round hole on the line of sight to _Peephole.xyz, of the radius w there. Its edge is a screen-door pattern.
#define PAINTED
#include <Surface.glsl>

#ifdef FRAGMENT
void paint(inout Surface surface)
{
    vec3 sight = _Peephole.xyz - eye, here = position - eye;
    float along = dot(here, sight) / dot(sight, sight);
    float off = length(here / along - sight) / _Peephole.w;
    float kept = max(smoothstep(0.7, 1.0, off), smoothstep(0.93, 0.98, along));

    // What is lower than the hero's knee stays, so that one still sees what is in the way.
    kept = max(kept, step(position.y, _Peephole.y - 0.6));
    if (kept <= fract(52.98292 * fract(dot(gl_FragCoord.xy, vec2(0.0671106, 0.0058372)))))
    {
        discard;
    }
}
#endif
