// Banks of cloud on a tube, drawn over everything, which thin out towards both of its ends while the texture scrolls.
shader Effects/CloudWall
color _TintColor #FFFFFF
texture _MainTex white
queue transparent
blend SrcAlpha OneMinusSrcAlpha
depthWrite off
depthTest off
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
    // Two layers, and each column at a height of its own, so that no row shows.
    vec2 second = uv * vec2(1.0, 0.5) + 0.5;
    float cloud = texture(_MainTex, fract(uv + vec2(0.0, floor(uv.x) * 0.382))).a + texture(_MainTex, fract(second + vec2(0.0, floor(second.x) * 0.382))).a;
    pixel = _TintColor * vec4(1.0, 1.0, 1.0, min(cloud * 1.3, 0.92) * smoothstep(0.0, 0.1, height) * smoothstep(1.0, 0.9, height));
}
#endif
