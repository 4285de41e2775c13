// What the sun sees of a thing.
shader Pass/Depth
---
#include <Light.glsl>

void main()
{
#ifdef VERTEX
    gl_Position = project(worldPosition());
#endif
}
