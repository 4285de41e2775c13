shader Effects/Alpha
color _TintColor #FFFFFF
texture _MainTex white
keywords SOFT_DOT
queue transparent
blend SrcAlpha OneMinusSrcAlpha
depthWrite off
cull off
---
#include "shared/shaders/Particle.glsl"

#ifdef FRAGMENT
void main()
{
    pixel = particle();
}
#endif
