shader Kit/Glow
color _Color #FFFFFF
---
#define SELF_LIT
#include <Surface.glsl>
