// For images of things that cannot be had or used.
shader Interface/Grey
color _Color #FFFFFF
texture _MainTex white
queue transparent
blend SrcAlpha OneMinusSrcAlpha
depthWrite off
depthTest off
cull off
---
#define TINT _Color
#include <Flat.glsl>

#ifdef FRAGMENT
void main()
{
    vec4 texel = texture(_MainTex, uv) * colour;
    pixel = vec4(vec3(dot(texel.rgb, vec3(0.3, 0.59, 0.11))), texel.a);
}
#endif
