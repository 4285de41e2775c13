// A thing that gets out of the way of the line of sight to _Peephole.xyz: as w goes from 0 to 1, all of it thins out until nothing is left.
// Only the floor stays on which somebody may stand there.
#define PAINTED
#include <Surface.glsl>

#ifdef FRAGMENT
#include "shared/shaders/Dither.glsl"

void paint(inout Surface surface)
{
    bool isFloor = surface.normal.y > 0.95 && position.y < _Peephole.y - 0.85;
    thinOut(isFloor ? 1.0 : 1.0 - _Peephole.w);
}
#endif
