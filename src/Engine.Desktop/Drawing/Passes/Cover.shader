shader Pass/Cover
color _Color #000000
blend SrcAlpha OneMinusSrcAlpha
depthWrite off
depthTest off
cull off
---
#include "Picture.glsl"

#ifdef FRAGMENT
void main()
{
    pixel = _Color;
}
#endif
