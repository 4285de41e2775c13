// Both programs of a surface in the scene's light: vertex colour times _Color. Before including this, a shader may define
//   SELF_LIT  it shines by itself, and neither sun nor shadow touch it
//   PAINTED   it brings "void paint(inout Surface surface)", which runs for each pixel before the light does
#include <Light.glsl>

#if defined(PAINTED) || (defined(LIGHT_BY_FRAGMENT) && !defined(SELF_LIT))
#define FINE_LIGHT
#endif

#if defined(SHADOWS) && !defined(SELF_LIT)
#define SHADED
PASSED vec3 shadowPlace;
#endif

#ifdef FINE_LIGHT
PASSED vec4 colour;
PASSED vec3 normal;
PASSED vec4 mist;
#else
PASSED vec4 inShade;
PASSED vec4 fromSun; // rgb where the sun stands upright over the surface; a how squarely it does, below 0 on the far side
#endif

#ifdef PAINTED
PASSED vec3 position;
PASSED vec3 restPosition;
PASSED vec2 uv;
#endif

#ifdef VERTEX

layout(location = 4) in vec3 vertexRestPosition;

void main()
{
    vec3 p = worldPosition(), n = worldNormal();
    vec4 c = linearColour() * vec4(toLinear(_Color.rgb), _Color.a);
    vec4 between = air(p);
    gl_Position = project(p);

#ifdef SHADED
    shadowPlace = placeInShadowMap(p, n);
#endif

#ifdef PAINTED
    position = p;
    restPosition = vertexRestPosition;
    uv = vertexUv;
#endif

#if defined(FINE_LIGHT)
    colour = c;
    normal = n;
    mist = between;
#elif defined(SELF_LIT)
    inShade = vec4(c.rgb * glow * between.a + between.rgb, c.a);
    fromSun = vec4(0.0);
#else
    inShade = vec4(c.rgb * ambient(n) * between.a + between.rgb, c.a);
    fromSun = vec4(c.rgb * sunColour * between.a, dot(n, sunTowards));
#endif
}

#else

struct Surface
{
    vec4 colour;
    vec3 normal;
    vec3 shine; // added to the lit colour
};

#ifdef PAINTED
void paint(inout Surface surface);
#endif

void main()
{
#ifdef SHADED
    float sunny = sunShare(shadowPlace);
#else
    float sunny = 1.0;
#endif

#ifdef FINE_LIGHT
    Surface surface = Surface(colour, normalize(normal), vec3(0.0));
#ifdef PAINTED
    paint(surface);
#endif
#ifdef SELF_LIT
    vec3 light = vec3(glow);
#else
    vec3 light = sunlight(surface.normal) * sunny + ambient(surface.normal);
#endif
    pixel = finish((surface.colour.rgb * light + surface.shine) * mist.a + mist.rgb, surface.colour.a);
#elif defined(SELF_LIT)
    pixel = finish(inShade.rgb, inShade.a);
#else
    pixel = finish(inShade.rgb + fromSun.rgb * (max(fromSun.a, 0.0) * sunny), inShade.a);
#endif

#ifdef _ALPHAPREMULTIPLY_ON
    pixel.rgb *= pixel.a;
#endif
}

#endif
