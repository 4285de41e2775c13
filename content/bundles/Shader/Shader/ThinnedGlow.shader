shader Kit/ThinnedGlow
color _Color #FFFFFF
vector _Peephole 0 0 0 0
float _Ghost 0.06
---
#define SELF_LIT
#include "shared/shaders/Thinned.glsl"
