shader Kit/PeepholeGlow
color _Color #FFFFFF
vector _Peephole 0 0 0 0
float _Ghost 0.25
float _Clear 0.65
---
#define SELF_LIT
#include "shared/shaders/Peephole.glsl"
