// Banks of cloud on a tube, which thin out towards both of its ends while the texture scrolls.
shader Effects/CloudWall
color _TintColor #FFFFFF
texture _MainTex white
queue transparent
blend SrcAlpha OneMinusSrcAlpha
depthWrite off
cull off
---
#include <Light.glsl>

PASSED vec2 uv;
PASSED float height;

#ifdef VERTEX
void main()
{
    gl_Position = project(worldPosition());
    uv = tiled(_MainTex_Tiling);
    height = vertexUv.y;
}
#else
void main()
{
    // Each column stands at a height of its own, so that no row shows.
    vec4 cloud = texture(_MainTex, fract(uv + vec2(0.0, floor(uv.x) * 0.382)));
    pixel = cloud * _TintColor * vec4(1.0, 1.0, 1.0, smoothstep(0.0, 0.15, height) * smoothstep(1.0, 0.8, height));
}
#endif
