// Laid over water: the rings of raindrops, and the sky's flash in it.
shader Effects/RainOnWater
color _TintColor #7890B0
float _RainIntensity 0.3  // 0.5 is the heaviest
color _ThunderLighting #000000
queue transparent
blend One One
depthWrite off
---
#include <Light.glsl>

PASSED vec2 ground;

#ifdef VERTEX
void main()
{
    vec3 p = worldPosition();
    ground = p.xz;
    gl_Position = project(p);
}
#else
// One drop in each cell of a grid, each at its own moment.
float rings(vec2 place)
{
    float chance = fract(sin(dot(floor(place), vec2(12.9898, 78.233))) * 43758.5453);
    float age = fract(time * 1.1 + chance * 7.0);
    float ring = 1.0 - smoothstep(0.0, 0.05, abs(length(fract(place) - 0.5) - age * 0.45));
    return ring * (1.0 - age) * step(chance, _RainIntensity * 2.0);
}

void main()
{
    pixel = vec4(_TintColor.rgb * 0.5 * (rings(ground * 0.9) + rings(ground.yx * 1.3 + 0.37)) + _ThunderLighting.rgb, 0.0);
}
#endif
