shader Kit/Silk
color _Color #FFFFFF
---
#include <Surface.glsl>
