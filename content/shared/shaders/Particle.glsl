// What the particle shaders share: the texture, or a round dot in its place, fading where it cuts into the ground.
#define TINT _TintColor
#include <Flat.glsl>

#ifdef FRAGMENT
vec4 particle()
{
#ifdef SOFT_DOT
    float inside = max(1.0 - 2.0 * length(uv - 0.5), 0.0);
    vec4 texel = vec4(1.0, 1.0, 1.0, inside * inside * (3.0 - 2.0 * inside));
#else
    vec4 texel = texture(_MainTex, uv);
#endif
    texel.a *= clamp(distanceBehind() * 4.0, 0.0, 1.0);
    return texel * colour;
}
#endif
