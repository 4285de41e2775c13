// A caster of a projected shadow.
shader Pass/Outline
depthWrite off
depthTest off
---
#include <Light.glsl>

void main()
{
#ifdef VERTEX
    gl_Position = project(worldPosition());
#else
    pixel = vec4(1.0);
#endif
}
