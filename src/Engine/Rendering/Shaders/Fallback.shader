shader Engine/Fallback
color _Color #FFFFFF
---
#include <Surface.glsl>
