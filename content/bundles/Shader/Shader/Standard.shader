// A textured surface whose material decides how it blends. A blended one also needs the queue 3000.
shader Kit/Standard
color _Color #FFFFFF
texture _MainTex white
texture _BumpMap clear  // with ENABLE_NORMAL: slopes along u and v in red and green
float _Cutoff 0.5
float _SrcBlend 1
float _DstBlend 0
float _ZWrite 1
keywords ENABLE_NORMAL _ALPHATEST_ON _ALPHABLEND_ON _ALPHAPREMULTIPLY_ON
---
#define PAINTED
#include <Surface.glsl>
#include "./Bump.glsl"

#ifdef FRAGMENT
void paint(inout Surface surface)
{
    vec4 texel = texture(_MainTex, uv * _MainTex_Tiling.xy + _MainTex_Tiling.zw);
    surface.colour *= vec4(toLinear(texel.rgb), texel.a);
#ifdef ENABLE_NORMAL
    surface.normal = bumped(surface.normal, texture(_BumpMap, uv * _BumpMap_Tiling.xy + _BumpMap_Tiling.zw));
#endif
#ifdef _ALPHATEST_ON
    if (surface.colour.a < _Cutoff)
    {
        discard;
    }
#endif
#if !defined(_ALPHABLEND_ON) && !defined(_ALPHAPREMULTIPLY_ON)
    surface.colour.a = 1.0;
#endif
}
#endif
