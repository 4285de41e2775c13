// Rings that run out from a point and bend the texture. _GradTex holds one wave's height along its width.
shader Hidden/_TT/Distortion/Ripple Effect
color _TintColor #FFFFFF
texture _MainTex white
texture _GradTex black
texture _MaskTex white
vector _Params1 0.5 1 1 1  // the centre, and the stretch along u and v
vector _Params2 1 1 3 0    // speed, density, strength, seconds
queue transparent
blend SrcAlpha OneMinusSrcAlpha
depthWrite off
cull off
---
#define TINT _TintColor
#include <Flat.glsl>

#ifdef FRAGMENT
void main()
{
    vec2 outwards = (uv - _Params1.xy) * _Params1.zw;
    float reach = max(length(outwards), 1e-4);
    float wave = texture(_GradTex, vec2(fract(reach * _Params2.y - _Params2.w * _Params2.x), 0.5)).r * 2.0 - 1.0;
    float bend = wave * _Params2.z * 0.01 * texture(_MaskTex, uv).r;
    pixel = texture(_MainTex, uv + outwards / reach * bend) * colour;
}
#endif
