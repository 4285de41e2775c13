// Mirrors the sky, the more the flatter one looks at it.
shader Kit/Water
color _Color #FFFFFF
float _Ripples 0.02  // how far passing waves tilt the surface
---
#define PAINTED
#include <Surface.glsl>

#ifdef FRAGMENT
void paint(inout Surface surface)
{
    vec3 view = normalize(position - eye);
    vec2 waves = sin(vec2(dot(position.xz, vec2(1.3, 0.7)), dot(position.xz, vec2(-0.6, 1.9))) + time * vec2(1.1, 1.4));
    // Short ones break the moon's disc into glints.
    waves += 1.6 * sin(vec2(dot(position.xz, vec2(5.3, -2.9)), dot(position.xz, vec2(2.3, 8.7))) + time * vec2(-2.1, 2.6));
    vec3 n = normalize(surface.normal + vec3(waves.x, 0.0, waves.y) * _Ripples * abs(view.y));
    float flatness = 1.0 - abs(dot(n, view));
    flatness *= flatness;
    float mirrored = 0.1 + 0.85 * flatness * flatness;
    surface.colour.rgb *= 1.0 - mirrored;
    surface.shine = sky(reflect(view, n)) * mirrored;
}
#endif
