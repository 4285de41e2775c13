// What stands between the camera and the hero.
shader Kit/Thinned
color _Color #FFFFFF
vector _Peephole 0 0 0 0
---
#include "shared/shaders/Thinned.glsl"
