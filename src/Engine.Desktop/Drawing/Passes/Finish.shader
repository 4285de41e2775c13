// The one pass at full size: smooth edges or radial blur, bloom, colour filter.
shader Pass/Finish
texture _MainTex black
texture _BloomTex black
vector _Texel 0 0 0 0
vector _Bloom 0 0 0 0
vector _Radial 0 0 0 0  // centre and strength
color _Filter #FFFFFF
float _DstBlend 0
keywords SMOOTH_EDGES RADIAL_BLUR ADD_BLOOM KEEP_ALPHA
depthWrite off
depthTest off
cull off
---
#include "Picture.glsl"

#ifdef FRAGMENT
vec4 at(vec2 pixels) { return textureLod(_MainTex, uv + pixels * _Texel.xy, 0.0); }

float brightness(vec4 c) { return dot(c.rgb, vec3(0.3, 0.55, 0.15)); }

// Finds the direction of an edge from the pixel's four corners, and takes the mean along it.
vec4 smoothed()
{
    vec4 a = at(vec2(-0.5, -0.5)), b = at(vec2(0.5, -0.5)), c = at(vec2(-0.5, 0.5)), d = at(vec2(0.5, 0.5));
    vec4 corners = vec4(brightness(a), brightness(b), brightness(c), brightness(d));
    vec2 slope = vec2(dot(corners, vec4(-1, 1, -1, 1)), dot(corners, vec4(-1, -1, 1, 1)));
    float steepness = length(slope);
    if (steepness < 0.035)
    {
        return at(vec2(0.0));
    }

    // The nearer an edge is to an axis, the longer are its steps, and the farther the samples must reach.
    vec2 along = vec2(-slope.y, slope.x) / steepness;
    float reach = min(0.6 / max(min(abs(along.x), abs(along.y)), 0.01), 2.2);
    vec4 near = (at(along * 0.45) + at(along * -0.45)) / 2.0;
    vec4 far = (at(along * reach) + at(along * -reach)) / 2.0;
    return mix(near, far, abs(brightness(far) - brightness(near)) < 0.6 * steepness ? 0.5 : 0.0);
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
    pixel = texture(_MainTex, uv);
#endif

#ifdef ADD_BLOOM
    pixel.rgb = sqrt(squared(pixel).rgb + squared(texture(_BloomTex, uv)).rgb * _Bloom.rgb);
#endif

    pixel.rgb *= _Filter.rgb;

#if defined(KEEP_ALPHA)
    // Edges were mixed with clear black; images expect the colour itself.
    pixel.rgb /= max(pixel.a, 0.004);
#elif !defined(BLENDED)
    pixel.a = 1.0;
#endif
}
#endif
