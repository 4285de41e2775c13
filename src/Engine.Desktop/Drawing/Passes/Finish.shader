// The one pass at full size: smooth edges or radial blur, bloom, colour filter.
shader Pass/Finish
texture _MainTex black
texture _BloomTex black
vector _Texel 0 0 0 0
vector _Bloom 0 0 0 0
vector _Radial 0 0 0 0  // centre and strength
color _Filter #FFFFFF
float _DstBlend 0
keywords SCALED SMOOTH_EDGES RADIAL_BLUR ADD_BLOOM KEEP_ALPHA
depthWrite off
depthTest off
cull off
---
#define HANDS_ON
#include "Picture.glsl"

// Without a graphics card, reading a uniform for each pixel costs eight times as much as getting it from the vertex program.
flat PASSED vec4 texel; // a pixel's size in uv, and the picture's in pixels
flat PASSED vec3 bloom;
flat PASSED vec3 tint;

#ifdef VERTEX
void handOn()
{
    texel = vec4(_Texel.xy, 1.0 / _Texel.xy);
    bloom = _Bloom.rgb;
    tint = _Filter.rgb;
}
#else
// There, too, a filtered sample costs as much as four plain ones, and a branch saves nothing.
#ifdef SCALED
vec4 at(vec2 offset) { return textureLod(_MainTex, uv + offset * texel.xy, 0.0); }
#else
// The outermost two pixels repeat the third, which saves a test for each sample.
vec4 at(vec2 offset) { return texelFetch(_MainTex, ivec2(clamp(uv * texel.zw, vec2(2.5), texel.zw - 2.5)) + ivec2(offset), 0); }
#endif

// Mixes a pixel with those neighbours that differ least from it: along an edge, not across.
vec4 smoothed()
{
    vec4 centre = at(vec2(0, 0)), left = at(vec2(-1, 0)), right = at(vec2(1, 0)), below = at(vec2(0, -1)), above = at(vec2(0, 1));
    vec4 steps = abs(vec4(left.g, right.g, below.g, above.g) - centre.g);
    float across = steps.x + steps.y, upwards = steps.z + steps.w;
    float level = upwards / max(across + upwards, 1e-4);
    vec4 near = mix(below + above, left + right, level) / 2.0;

    // The nearer an edge is to an axis, the longer are its steps, and the farther the samples must reach.
    vec2 reach = level > 0.5 ? vec2(2, 0) : vec2(0, 2);
    vec4 far = (at(reach) + at(-reach)) / 2.0;
    float straight = abs(level - 0.5);
    return mix(centre, mix(near, far, straight), clamp((across + upwards) * 24.0 - 0.5, 0.0, 1.0) * (0.5 + 0.5 * straight));
}

vec4 streaked()
{
    vec2 step = (_Radial.xy - uv) * _Radial.z / 6.0;
    vec2 start = uv + step * fract(dot(gl_FragCoord.xy, vec2(0.7549, 0.5698)));
    vec4 sum = vec4(0.0);
    for (int i = 0; i < 6; i++)
    {
        sum += texture(_MainTex, start + step * float(i));
    }

    return sum / 6.0;
}

void main()
{
#if defined(RADIAL_BLUR)
    pixel = streaked();
#elif defined(SMOOTH_EDGES)
    pixel = smoothed();
#else
    pixel = at(vec2(0, 0));
#endif

#ifdef ADD_BLOOM
    pixel.rgb = sqrt(squared(pixel).rgb + squared(texture(_BloomTex, uv)).rgb * bloom);
#endif

    pixel.rgb *= tint;

#if defined(KEEP_ALPHA)
    // Edges were mixed with clear black; images expect the colour itself.
    pixel.rgb /= max(pixel.a, 0.004);
#elif !defined(BLENDED)
    pixel.a = 1.0;
#endif
}
#endif
