shader Pass/Sky
vector _Forward 0 0 1 0
vector _Right 1 0 0 0
vector _Up 0 1 0 0
depthWrite off
cull off
---
#include <Light.glsl>

PASSED vec3 view;

// Without a graphics card, reading two dozen uniforms for each pixel would cost more than the formula does.
flat PASSED Sky heavens;

#ifdef VERTEX
void main()
{
    view = (_Forward + _Right * vertexPosition.x + _Up * vertexPosition.y).xyz;
    heavens = moodSky();
    gl_Position = vec4(vertexPosition.xy, 1.0, 1.0);
}
#else
void main()
{
    // Half a step of noise hides the bands of a slow gradient.
    float noise = fract(dot(gl_FragCoord.xy, vec2(0.7549, 0.5698))) - 0.5;
    pixel = finish(skyLight(heavens, normalize(view)), 1.0) + vec4(vec3(noise / 255.0), 0.0);
}
#endif
