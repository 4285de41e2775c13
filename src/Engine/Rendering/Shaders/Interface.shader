shader Engine/Interface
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
    pixel = texture(_MainTex, uv) * colour;
}
#endif
