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
vec4 between(vec2 offset) { return textureLod(_MainTex, uv + offset * texel.xy, 0.0); }

// There, too, a filtered sample costs as much as three plain ones, and a branch saves nothing.
#ifdef SCALED
vec4 at(int x, int y) { return between(vec2(x, y)); }
#else
vec4 at(int x, int y) { return texelFetch(_MainTex, ivec2(clamp(uv * texel.zw + vec2(x, y), vec2(0.5), texel.zw - 0.5)), 0); }
#endif

// Finds the direction of an edge from the four diagonal neighbours, and takes the mean along it.
vec4 smoothed()
{
    vec4 centre = at(0, 0);
    vec4 corners = vec4(at(-1, -1).g, at(1, -1).g, at(-1, 1).g, at(1, 1).g);
    vec2 along = vec2(dot(corners, vec4(1, 1, -1, -1)), dot(corners, vec4(-1, 1, -1, 1)));
    float steepness = length(along);
    along /= max(steepness, 1e-4);

    // The nearer an edge is to an axis, the longer are its steps, and the farther the samples must reach.
    along *= mix(1.5, 0.6, min(min(abs(along.x), abs(along.y)) * 2.0, 1.0));
    return mix(centre, (between(along) + between(-along)) / 2.0, clamp(steepness * 16.0 - 0.5, 0.0, 0.7));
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
    pixel = at(0, 0);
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
