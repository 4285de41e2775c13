shader Kit/ThinnedGlow
color _Color #FFFFFF
vector _Peephole 0 0 0 0
---
#define SELF_LIT
#include "shared/shaders/Thinned.glsl"
