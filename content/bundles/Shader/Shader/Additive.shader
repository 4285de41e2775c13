shader Effects/Additive
color _TintColor #FFFFFF
texture _MainTex white
keywords SOFT_DOT
queue transparent
blend One One
depthWrite off
cull off
---
#include "shared/shaders/Particle.glsl"

#ifdef FRAGMENT
void main()
{
    vec4 light = particle();
    light.rgb *= light.a;
    pixel = vec4(light.rgb, max(max(light.r, light.g), light.b));
}
#endif
