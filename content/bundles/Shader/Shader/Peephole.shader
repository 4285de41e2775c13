// Rock that reaches round the hero, and stands between them and the camera.
shader Kit/Peephole
color _Color #FFFFFF
vector _Peephole 0 0 0 0
---
#include "shared/shaders/Peephole.glsl"
