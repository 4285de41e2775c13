#ifdef FRAGMENT
// Splat mapping: the four channels of _Control weigh four tiling textures.
vec3 splatted()
{
    vec4 weights = texture(_Control, uv);
    mat4x3 layers = mat4x3(
        texture(_Splat0, uv * _Splat0_Tiling.xy + _Splat0_Tiling.zw).rgb,
        texture(_Splat1, uv * _Splat1_Tiling.xy + _Splat1_Tiling.zw).rgb,
        texture(_Splat2, uv * _Splat2_Tiling.xy + _Splat2_Tiling.zw).rgb,
        texture(_Splat3, uv * _Splat3_Tiling.xy + _Splat3_Tiling.zw).rgb);
    return toLinear(layers * weights / max(dot(weights, vec4(1.0)), 1e-4));
}
#endif
