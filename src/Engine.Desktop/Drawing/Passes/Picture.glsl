// The vertex program of a pass over a whole picture. A shader that defines HANDS_ON brings "void handOn()" for outputs of its own.
PASSED vec2 uv;

#ifdef VERTEX
layout(location = 0) in vec3 corner;

void handOn();

void main()
{
    uv = corner.xy * 0.5 + 0.5;
    gl_Position = vec4(corner, 1.0);
#ifdef HANDS_ON
    handOn();
#endif
}
#else
out vec4 pixel;

// Light adds up in linear colours. Squares stand in for the sRGB curve here: a blur does not show the difference.
vec4 squared(vec4 c) { return c * c; }
#endif
