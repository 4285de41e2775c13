// A large foe that stands between the camera and the hero.
shader Kit/PeepholeBodyGlow
color _Color #FFFFFF
vector _Peephole 0 0 0 0
---
#define SELF_LIT
#define HOLE 1.6
#define LEFT 0.2
#define FAR 0.97
#include "shared/shaders/Peephole.glsl"
