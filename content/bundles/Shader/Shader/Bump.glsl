#ifdef FRAGMENT
// Meshes bring no tangents: the directions of u and v follow from how position and uv change across the screen.
// A normal map holds the slopes along them in red and green. Without one the texel is clear, and the surface flat.
vec3 bumped(vec3 n, vec4 texel)
{
    vec2 across = dFdx(uv), upwards = dFdy(uv);
    mat2x3 along = mat2x3(dFdx(position), dFdy(position)) * mat2(upwards.y, -across.y, -upwards.x, across.x);
    along *= sign(across.x * upwards.y - across.y * upwards.x) / max(max(length(along[0]), length(along[1])), 1e-20);
    return normalize(n + along * (texel.rg * 2.0 - 1.0) * texel.a);
}
#endif
