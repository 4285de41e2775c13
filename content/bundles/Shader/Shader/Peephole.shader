// What stands between the camera and the hero.
shader Kit/Peephole
color _Color #FFFFFF
vector _Peephole 0 0 0 0
---
#include "shared/shaders/Peephole.glsl"
