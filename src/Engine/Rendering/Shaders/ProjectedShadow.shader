// Multiplies the ground by what is left of its light without the sun. Where the sun's own shadow lies already, nothing changes.
shader Engine/ProjectedShadow
texture _MainTex clear
vector _DepthPlane 0 0 0 0  // gives -1 on the projector's near plane, and 1 on its far plane
queue 2600
blend DstColor Zero
depthWrite off
---
#include <Light.glsl>

PASSED vec3 position;
PASSED vec2 uv;

#ifdef VERTEX
void main()
{
    position = worldPosition();
    uv = vertexUv;

    // A little towards the eye, so that it wins against the ground and the pebbles on it.
    gl_Position = project(mix(position, eye, 0.01));
}
#else
void main()
{
    vec3 normal = normalize(cross(dFdy(position), dFdx(position)));
    vec2 a = vec2(0.7, 0.3) / vec2(textureSize(_MainTex, 0)), b = vec2(-a.y, a.x);
    float covered = (texture(_MainTex, uv + a).a + texture(_MainTex, uv - a).a + texture(_MainTex, uv + b).a + texture(_MainTex, uv - b).a) / 4.0;
    float depth = dot(_DepthPlane, vec4(position, 1.0));
    vec2 outwards = abs(uv - 0.5);
    covered *= step(-1.0, depth) * clamp(2.0 - 2.0 * depth, 0.0, 1.0) * clamp(10.0 - 20.0 * max(outwards.x, outwards.y), 0.0, 1.0);

    vec3 sun = sunlight(normal) * sunShare(placeInShadowMap(position, normal));
    vec3 left = 1.0 - sun * covered / max(sun + ambient(normal), 1e-4);
    pixel = vec4(pow(left, vec3(1.0 / 2.2)), 0.0);
}
#endif
