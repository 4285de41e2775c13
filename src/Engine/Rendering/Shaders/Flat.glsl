// The vertex program of things that no light touches. It hands on uv for _MainTex, and the vertex colour times TINT in sRGB.
#include <Light.glsl>

PASSED vec4 colour;
PASSED vec2 uv;

#ifdef VERTEX
void main()
{
    gl_Position = project(worldPosition());
    colour = displayColour() * TINT;
    uv = tiled(_MainTex_Tiling);
}
#endif
