using Engine.Desktop.OpenGl;

namespace Engine.Desktop;

/// <summary>Takes a camera's picture to its place. Only the last pass has the full size; the blurs work on small copies.</summary>
internal sealed class PostChain(Painter painter, Passes passes, ScratchPictures scratch)
{
    // The light formula blurs the bloom by these shares of the picture's height.
    private const float NearBloom = 0.008f;
    private const float FarBloom = 0.035f;
    private const int SmallHeight = 135;
    private const int TinyHeight = 45;

    private readonly Material _shrink = Passes.Load("Shrink");
    private readonly Material _blur = Passes.Load("Blur");
    private readonly Material _finish = Passes.Load("Finish");

    /// <summary><paramref name="over"/>: the picture is partly clear, and what is there already shows through.</summary>
    public void Apply(RenderTexture picture, in PictureEffects effects, Area destination, bool over, bool keepsAlpha)
    {
        painter.Features = ShaderFeatures.None;
        bool blurred = effects.Blur > 0;
        _finish.SetTexture("_BloomTex", effects.HasBloom ? Bloom(picture, effects.BloomWidth) : null);
        _finish.MainTexture = blurred ? OutOfFocus(picture, effects.Blur) : picture;
        _finish.SetVector("_Bloom", new Vector4(effects.Bloom, 0));
        _finish.SetVector("_Radial", new Vector4(effects.RadialBlur ?? default, 0));
        _finish.SetVector("_Texel", new Vector4(Vector2.One / picture.Size, 0, 0));
        _finish.SetColor("_Filter", effects.ColorFilter ?? Color.White);
        _finish.SetFloat("_DstBlend", (int)(over ? BlendFactor.OneMinusSrcAlpha : BlendFactor.Zero));
        _finish.SetKeyword("SCALED", blurred || picture.Size != destination.Pixels.Size);
        _finish.SetKeyword("ADD_BLOOM", effects.HasBloom);
        _finish.SetKeyword("RADIAL_BLUR", effects.RadialBlur is not null);
        _finish.SetKeyword("SMOOTH_EDGES", effects.Antialiasing && !blurred);
        _finish.SetKeyword("KEEP_ALPHA", keepsAlpha && !over);
        painter.Aim(destination);
        passes.Cover(_finish);
    }

    private RenderTexture Bloom(RenderTexture picture, float width)
    {
        var bright = Shrunk(picture, SmallHeight, "bright", onlyBright: true);
        var far = Blurred(Shrunk(bright, TinyHeight, "tiny"), FarBloom * width, "far bloom");
        return Blurred(bright, NearBloom * width, "bloom", mixedWith: far);
    }

    // The narrow pass fills the gaps between the taps of the wide one, which would show as stripes.
    private RenderTexture OutOfFocus(RenderTexture picture, float share) =>
        Blurred(Blurred(Shrunk(picture, SmallHeight, "small"), share / 2.5f, "softened"), share, "blurred");

    private RenderTexture Shrunk(Texture picture, int height, string purpose, bool onlyBright = false)
    {
        var small = scratch.Smaller(purpose, picture, height);
        _shrink.SetKeyword("ONLY_BRIGHT", onlyBright);
        _shrink.SetVector("_Step", new Vector4(new Vector2(0.25f) / small.Size, 0, 0));
        return passes.Run(_shrink, picture, small);
    }

    private RenderTexture Blurred(Texture picture, float share, string purpose, Texture? mixedWith = null)
    {
        _blur.SetKeyword("MIXED", mixedWith is not null);
        _blur.SetTexture("_OtherTex", mixedWith);
        _blur.SetVector("_Spread", new Vector4(share * picture.Height / picture.Width, share, 0, 0));
        return passes.Run(_blur, picture, scratch.Get(purpose, picture.Size));
    }
}
