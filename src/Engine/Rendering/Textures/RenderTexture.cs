namespace Engine.Rendering;

/// <summary>A texture that a camera draws into: 8-bit RGBA with a 24-bit depth buffer. Its pixels live on the graphics card only.</summary>
public sealed class RenderTexture(int width, int height) : Texture(width, height, TextureFormat.Rgba32, inMemory: false)
{
    /// <summary>How many temporary textures are handed out and not yet released.</summary>
    public static int TemporaryCount => Services.Get<Pool>().InUse.Count;

    /// <summary>Borrows a texture of that size, blank until a camera draws into it.</summary>
    public static RenderTexture GetTemporary(int width, int height, string name = "")
    {
        var pool = Services.Get<Pool>();
        var texture = pool.Idle.Find(idle => idle.Width == width && idle.Height == height && idle.IsAlive()) ?? new(width, height);
        pool.Idle.Remove(texture);
        pool.InUse.Add(texture);
        texture.Name = name;
        texture.Upload();
        return texture;
    }

    /// <summary>Gives it back. Anything that is not on loan is ignored.</summary>
    public static void ReleaseTemporary(RenderTexture? texture)
    {
        var pool = Services.Get<Pool>();
        if (texture is null || !pool.InUse.Remove(texture))
        {
            return;
        }

        pool.Idle.Add(texture);
        if (pool.Idle.Count > Pool.MostIdle)
        {
            pool.Idle[0].DestroyImmediate();
            pool.Idle.RemoveAt(0);
        }
    }

    protected override void OnDestroy() => Services.Get<Pool>().InUse.Remove(this);

    private sealed class Pool
    {
        public const int MostIdle = 4;

        public HashSet<RenderTexture> InUse { get; } = [];

        public List<RenderTexture> Idle { get; } = [];
    }
}
