// A surface that gets out of the way of the line of sight to _Peephole.xyz, by screen-door transparency: as w goes from 0 to 1,
// a round hole opens on that line. Before including this, a shader may define
//   HOLE  the radius of the hole
//   LEFT  the share that is left in it
//   FAR   from which share of the way on the surface counts as beyond the hero
#define PAINTED
#include <Surface.glsl>

#ifdef FRAGMENT
#include "shared/shaders/Dither.glsl"

#ifndef HOLE
#define HOLE 3.4
#define LEFT 0.0
#define FAR 0.9
#endif

void paint(inout Surface surface)
{
    vec3 sight = _Peephole.xyz - eye, here = position - eye;
    float along = dot(here, sight) / dot(sight, sight);
    float kept = max(LEFT, smoothstep(0.6, 1.0, length(here / along - sight) / HOLE));

    // What lies beyond the hero stays, and so does the floor.
    kept = max(max(kept, 1.0 - _Peephole.w), max(smoothstep(FAR, 1.0, along), step(position.y, _Peephole.y - 0.85)));
    thinOut(kept);
}
#endif
