// A Gauss blur in one pass, for small pictures. MIXED is coarser, and gives the mean with another picture.
shader Pass/Blur
texture _MainTex black
texture _OtherTex black
vector _Spread 0 0 0 0
keywords MIXED
depthWrite off
depthTest off
cull off
---
#include "Picture.glsl"

#ifdef FRAGMENT
#ifdef MIXED
const int Reach = 1;
const float Step = 1.1;
#else
const int Reach = 2;
const float Step = 0.95;
#endif

void main()
{
    vec4 sum = vec4(0.0);
    float weights = 0.0;
    for (int y = -Reach; y <= Reach; y++)
    {
        for (int x = -Reach; x <= Reach; x++)
        {
            vec2 offset = vec2(x, y) * Step;
            float weight = exp(-dot(offset, offset) / 2.0);
            sum += squared(texture(_MainTex, uv + offset * _Spread.xy)) * weight;
            weights += weight;
        }
    }

    sum /= weights;
#ifdef MIXED
    sum = (sum + squared(texture(_OtherTex, uv))) / 2.0;
#endif
    pixel = sqrt(sum);
}
#endif
