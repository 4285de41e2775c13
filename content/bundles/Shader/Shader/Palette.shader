shader Kit/Palette
color _Color #FFFFFF
---
#include <Surface.glsl>
