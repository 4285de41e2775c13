// Screen-door transparency by ordered dithering.

// The threshold in a square of two by two pixels.
float bayer(vec2 pixel)
{
    pixel = mod(floor(pixel), 2.0);
    return fract(pixel.x / 2.0 + pixel.y * 0.75);
}

void thinOut(float kept)
{
    if (kept <= bayer(gl_FragCoord.xy) + bayer(gl_FragCoord.xy / 2.0) / 4.0)
    {
        discard;
    }
}
