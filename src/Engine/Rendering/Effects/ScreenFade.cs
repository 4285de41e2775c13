namespace Engine.Rendering;

/// <summary>A colour over the whole screen, interface included. There is one at most, and it ends with the scene.</summary>
public sealed class ScreenFade : Component
{
    private (float From, float To, float Seconds, Action? Done)? _fade;
    private float _elapsed;

    public static ScreenFade? Current => Services.Get<RenderWorld>().Fade;

    public Color Color { get; set; } = Color.Black;

    /// <summary>0 is clear, 1 hides everything.</summary>
    public float Amount { get; set; }

    /// <summary>The overlay that is there, or a new and clear one.</summary>
    public static ScreenFade Add() => Services.Get<RenderWorld>().Fade ??= new Node("ScreenFade").AddComponent<ScreenFade>();

    public static void Remove()
    {
        Current?.Node.Destroy();
        Services.Get<RenderWorld>().Fade = null;
    }

    /// <summary>Runs on real time and replaces a running fade, whose callback is dropped. With 0 seconds it is done inside the call.</summary>
    public void FadeTo(float amount, float seconds, Action? done = null)
    {
        _fade = (Amount, amount, seconds, done);
        _elapsed = 0;
        Advance(0);
    }

    protected override void OnLateFrame() => Advance(Time.UnscaledDelta);

    private void Advance(float seconds)
    {
        if (_fade is not var (from, to, length, done))
        {
            return;
        }

        _elapsed += seconds;
        Amount = _elapsed < length ? Maths.Mix(from, to, _elapsed / length) : to;
        if (_elapsed >= length)
        {
            _fade = null;
            Guard.Run(this, done);
        }
    }
}
