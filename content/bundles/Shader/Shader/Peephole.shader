// What stands between the camera and the hero.
shader Kit/Peephole
color _Color #FFFFFF
vector _Peephole 0 0 0 0
float _Ghost 0.25
float _Clear 0.65
---
#include "shared/shaders/Peephole.glsl"
