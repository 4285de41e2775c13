// Burns away like paper, with a glowing edge.
shader Kit/Dissolve
color _Color #FFFFFF
color _EdgeColor #FF9A3C
float _Amount 0  // 0 solid, 1 gone
float _Grain 7   // patches to the metre
queue cutout
---
#define PAINTED
#include <Surface.glsl>

#ifdef FRAGMENT
// Smooth patches from 0 to 1 that stay on the body while it moves.
float patches(vec3 p)
{
    p += 1.3 * sin(p.yzx * 1.7 + 2.0 * sin(p.zxy * 0.9));
    return 0.5 + dot(sin(p), vec3(0.165));
}

void paint(inout Surface surface)
{
    float left = patches(restPosition * _Grain) - _Amount;
    if (left < 0.0)
    {
        discard;
    }

    surface.shine = toLinear(_EdgeColor.rgb) * 2.5 * (1.0 - smoothstep(0.0, 0.07, left)) * min(_Amount * 20.0, 1.0);
}
#endif
