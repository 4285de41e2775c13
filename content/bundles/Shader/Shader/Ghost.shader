// An after-image: only the outline of a body, as light. It fades with its colour.
shader Effects/Ghost
color _RimColor #66CCFF
float _RimPower 1.5
float _Intension 1
queue transparent
blend One One
depthWrite off
---
#include <Light.glsl>

PASSED vec3 normal;
PASSED vec3 toEye;

#ifdef VERTEX
void main()
{
    gl_Position = project(worldPosition());
    normal = worldNormal();
    toEye = eye - worldPosition();
}
#else
void main()
{
    float edge = 1.0 - clamp(dot(normalize(normal), normalize(toEye)), 0.0, 0.999);
    pixel = _RimColor * _Intension * (0.12 + pow(edge, _RimPower));
}
#endif
