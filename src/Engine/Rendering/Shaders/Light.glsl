// The light formula, and what every shader knows about its camera. Colours are linear until finish() encodes them.
//
// The device defines, where they hold:
//   QUADS              the vertices are a canvas' or a particle system's, with sRGB colours
//   BLENDED            the draw is blended, so alpha is opacity
//   BLOOM              the draw is not blended, and alpha carries what is too bright for the picture
//   SHADOWS            there is a shadow map of the sun; SOFT_SHADOWS: worth several samples
//   LIGHT_BY_FRAGMENT  the quality allows the whole formula for each pixel
//   DEPTH_TEXTURE      distanceBehind() works

layout(std140) uniform View
{
    mat4 viewProjection;
    mat4 shadowMatrix;
    vec3 eye;         float time;
    vec3 sunTowards;  float shadowOffset;
    vec3 sunColour;   float glow;
    vec3 haloTowards; float haloSharpness;
    vec3 haloColour;  float discEdge;
    vec3 discColour;  float exposure;
    vec3 skyZenith;   float bloomThreshold;
    vec3 skyMiddle;   float shadowTexel;
    vec3 skyHorizon;  float nearPlane;
    vec3 skyGround;   float farPlane;
    vec3 lightAbove;  float fogStart;
    vec3 lightSide;   float fogDensity;
    vec3 lightBelow;  float fogGround;
    vec3 fogColour;   float fogAbove;
    float fogThinning;
};

// The sRGB curve both ways, fitted to within 1.4 of 255: three powers a vertex or pixel are dear without a graphics card.
vec3 toLinear(vec3 c)
{
    return c * (c * (c * (c * -0.32092 + 0.89977) + 0.36158) + 0.05957);
}

vec3 toDisplay(vec3 c)
{
    c = clamp(c, 0.0, 1.0);
    return 1.365576 * sqrt(c + 0.00098) + (0.108473 * c - 0.431969) * c - 0.042749;
}

struct Sky
{
    vec3 ground, horizon, middle, zenith, discColour, haloTowards, haloColour;
    float discEdge, haloSharpness;
};

Sky moodSky()
{
    return Sky(skyGround, skyHorizon, skyMiddle, skyZenith, discColour, haloTowards, haloColour, discEdge, haloSharpness);
}

vec3 halo(Sky sky, vec3 view)
{
    return sky.haloColour * pow(max(dot(view, sky.haloTowards), 1e-4), sky.haloSharpness);
}

vec3 skyLight(Sky sky, vec3 view)
{
    vec3 colour = mix(sky.ground, sky.horizon, clamp(view.y / 0.12 + 1.0, 0.0, 1.0));
    colour = mix(colour, sky.middle, clamp(view.y / 0.22, 0.0, 1.0));
    colour = mix(colour, sky.zenith, clamp((view.y - 0.22) / 0.58, 0.0, 1.0));
    float inDisc = clamp((dot(view, sky.haloTowards) - sky.discEdge) / 0.00012 + 1.0, 0.0, 1.0);
    return mix(colour + halo(sky, view), sky.discColour, inDisc);
}

vec3 sky(vec3 view) { return skyLight(moodSky(), view); }

vec3 ambient(vec3 normal)
{
    return mix(lightSide, normal.y > 0.0 ? lightAbove : lightBelow, abs(normal.y));
}

vec3 sunlight(vec3 normal)
{
    return sunColour * max(dot(normal, sunTowards), 0.0);
}

// The air between the eye and a point: rgb is the light that it adds, a the share of the point that gets through.
vec4 air(vec3 position)
{
    float far = max(distance(position, eye), 1e-4);
    float thick = mix(exp(min(fogGround - position.y, 0.0) * fogThinning), 1.0, fogAbove);
    float clear = exp(min(fogStart - far, 0.0) * fogDensity * thick);
    return vec4((fogColour + halo(moodSky(), (position - eye) / far)) * (1.0 - clear), clear);
}

// Moved out along the normal, so that a surface does not shade itself in stripes.
vec3 placeInShadowMap(vec3 position, vec3 normal)
{
    return (shadowMatrix * vec4(position + normal * shadowOffset, 1.0)).xyz;
}

#ifdef VERTEX

layout(location = 0) in vec3 vertexPosition;
layout(location = 1) in vec3 vertexNormal;
layout(location = 2) in vec4 vertexColour;
layout(location = 3) in vec2 vertexUv;

uniform mat4 model;
uniform mat3 normalMatrix;

vec3 worldPosition() { return (model * vec4(vertexPosition, 1.0)).xyz; }
vec3 worldNormal() { return normalize(normalMatrix * vertexNormal); }
vec4 project(vec3 position) { return viewProjection * vec4(position, 1.0); }
vec2 tiled(vec4 tiling) { return vertexUv * tiling.xy + tiling.zw; }

#ifdef QUADS
vec4 linearColour() { return vec4(toLinear(vertexColour.rgb), vertexColour.a); }
vec4 displayColour() { return vertexColour; }
#else
vec4 linearColour() { return vertexColour; }
vec4 displayColour() { return vec4(toDisplay(vertexColour.rgb), vertexColour.a); }
#endif

#else

out vec4 pixel;

uniform sampler2DShadow shadowMap;
uniform sampler2D depthMap;

// 1 in the sun, 0 in the shade. Shadows fade out towards the edge of the map.
float sunShare(vec3 place)
{
#ifndef SHADOWS
    return 1.0;
#else
    float share;
#ifdef SOFT_SHADOWS
    vec3 a = vec3(0.85, 0.35, 0.0) * shadowTexel, b = vec3(-a.y, a.x, 0.0);
    share = (texture(shadowMap, place + a) + texture(shadowMap, place - a) + texture(shadowMap, place + b) + texture(shadowMap, place - b)) / 4.0;
#else
    share = texture(shadowMap, place);
#endif
    vec3 outwards = abs(place - 0.5);
    return max(share, clamp(max(max(outwards.x, outwards.y), outwards.z) * 20.0 - 9.0, 0.0, 1.0));
#endif
}

// Metres from this pixel to the opaque thing behind it.
float distanceBehind()
{
#ifdef DEPTH_TEXTURE
    vec2 depths = vec2(texelFetch(depthMap, ivec2(gl_FragCoord.xy), 0).r, gl_FragCoord.z);
    vec2 metres = nearPlane * farPlane / (farPlane - depths * (farPlane - nearPlane));
    return metres.x - metres.y;
#else
    return 1e6;
#endif
}

vec4 finish(vec3 colour, float opacity)
{
    colour *= exposure;
#if defined(BLOOM)
    opacity = (max(max(colour.r, colour.g), colour.b) - bloomThreshold) / 2.0;
#elif !defined(BLENDED)
    opacity = 1.0;
#endif
    return vec4(toDisplay(colour), opacity);
}

#endif
