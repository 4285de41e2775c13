// A ring of lantern light that leaves a skill's button when its cool-down ends. _timeValue runs from 0.9 to 1.9.
shader Interface/Ready
color _Color #FFD98A
float _timeValue 2
texture _MainTex white
queue transparent
blend SrcAlpha OneMinusSrcAlpha
depthWrite off
depthTest off
cull off
---
#define TINT _Color
#include <Flat.glsl>

#ifdef FRAGMENT
void main()
{
    float rest = 1.0 - clamp((_timeValue - 0.9) * 1.8, 0.0, 1.0);
    float radius = length(uv * 2.0 - 1.0);
    float ring = 1.0 - smoothstep(0.0, 0.1, abs(radius - mix(0.9, 0.55, rest * rest)));
    float gleam = (1.0 - smoothstep(0.45, 0.56, radius)) * rest * rest * 0.7;
    pixel = vec4(mix(colour.rgb, vec3(1.0), gleam), max(ring * rest, gleam));
}
#endif
