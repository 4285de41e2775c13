// What stands between the camera and the hero.
shader Kit/Thinned
color _Color #FFFFFF
vector _Peephole 0 0 0 0
float _Ghost 0.06
---
#include "shared/shaders/Thinned.glsl"
