namespace Engine.Desktop;

/// <summary>The pictures between the passes of a frame. One that has lain unused for some frames is freed.</summary>
internal sealed class ScratchPictures
{
    private const int IdleFrames = 10;

    private readonly Dictionary<(string Purpose, int Width, int Height), (RenderTexture Picture, int UsedAt)> _pictures = [];

    public RenderTexture Get(string purpose, Vector2 size)
    {
        var key = (Purpose: purpose, Width: Math.Max(1, (int)MathF.Round(size.X)), Height: Math.Max(1, (int)MathF.Round(size.Y)));
        var picture = _pictures.TryGetValue(key, out var kept) ? kept.Picture : new RenderTexture(key.Width, key.Height) { Name = purpose };
        _pictures[key] = (picture, Time.FrameCount);
        return picture;
    }

    /// <summary>Of the same shape as <paramref name="like"/>, and no higher than that.</summary>
    public RenderTexture Smaller(string purpose, Texture like, int height) => Get(purpose, like.Size * MathF.Min(1, height / like.Size.Y));

    public void Sweep()
    {
        foreach (var (key, (picture, usedAt)) in _pictures)
        {
            if (Time.FrameCount - usedAt > IdleFrames)
            {
                picture.DestroyImmediate();
                _pictures.Remove(key);
            }
        }
    }
}
