// Four filtered samples: the mean of sixteen pixels.
shader Pass/Shrink
texture _MainTex black
vector _Step 0 0 0 0
keywords ONLY_BRIGHT
depthWrite off
depthTest off
cull off
---
#include "Picture.glsl"

#ifdef FRAGMENT
vec4 light(vec2 offset)
{
    vec4 texel = texture(_MainTex, uv + offset * _Step.xy);
    vec4 colour = squared(texel);
#ifdef ONLY_BRIGHT
    // Alpha holds half of what the largest channel had above the threshold.
    colour *= 2.0 * texel.a / max(max(max(colour.r, colour.g), colour.b), 0.01);
#endif
    return colour;
}

void main()
{
    pixel = sqrt((light(vec2(-1, -1)) + light(vec2(1, -1)) + light(vec2(-1, 1)) + light(vec2(1, 1))) / 4.0);
}
#endif
