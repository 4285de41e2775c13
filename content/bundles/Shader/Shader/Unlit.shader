// Opaque, and exactly in its own colours: no light, no mist.
shader Effects/Unlit
color _Color #FFFFFF
texture _MainTex white
---
#define TINT _Color
#include <Flat.glsl>

#ifdef FRAGMENT
void main()
{
    pixel = vec4(texture(_MainTex, uv).rgb * colour.rgb, finish(vec3(0.0), 1.0).a);
}
#endif
