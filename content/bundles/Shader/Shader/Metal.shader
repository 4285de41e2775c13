shader Kit/Metal
color _Color #FFFFFF
---
#include <Surface.glsl>
