namespace Engine.Audio;

/// <summary>The ears for positional sounds: the one enabled last counts. Without any, they are heard everywhere alike.</summary>
public sealed class SoundListener : Component
{
    private const float WidestPan = 0.7f;

    /// <summary>Nearer sounds have their full volume; farther ones fall off with the distance.</summary>
    public float FullWithin { get; set; } = 15;

    public float SilentBeyond { get; set; } = 80;

    /// <summary>The left and right share of a sound at that point.</summary>
    internal static Vector2 GainFor(Vector3 position)
    {
        if (Services.Get<AudioWorld>().Listeners is not [.., var ears])
        {
            return Vector2.One;
        }

        var offset = position - ears.Transform.Position;
        float distance = MathF.Max(offset.Length(), ears.FullWithin);
        float pan = WidestPan * Vector3.Dot(offset, ears.Transform.Right) / distance;
        float level = ears.FullWithin / distance * Maths.InverseMix(ears.SilentBeyond, ears.SilentBeyond * 0.75f, distance);
        return level * Vector2.Min(Vector2.One, new Vector2(1 - pan, 1 + pan));
    }

    protected override void OnEnable() => Services.Get<AudioWorld>().Listeners.Add(this);

    protected override void OnDisable() => Services.Get<AudioWorld>().Listeners.Remove(this);
}
