namespace Engine.Animation;

/// <summary>Plays one clip on the nodes under it: for scenery, wings and whatever else needs no states.</summary>
public sealed class ClipPlayer : Mover
{
    private Binding? _binding;

    public AnimationClip? Clip { get; set; }

    /// <summary>Starts from the beginning whenever it is enabled or its node activated.</summary>
    public bool PlaysOnEnable { get; set; } = true;

    /// <summary>Without a value the clip decides.</summary>
    public bool? Loops { get; set; }

    public float Speed { get; set; } = 1;

    /// <summary>Seconds into the clip.</summary>
    [Transient]
    public float Position { get; set; }

    public bool IsPlaying { get; private set; }

    /// <summary>From the beginning.</summary>
    public void Play()
    {
        Position = 0;
        IsPlaying = Clip.IsAlive();
    }

    /// <summary>The nodes stay as they are.</summary>
    public void Stop() => IsPlaying = false;

    public override void Evaluate(float seconds)
    {
        if (Clip.Alive() is not { } clip)
        {
            IsPlaying = false;
            return;
        }

        Position += seconds * Speed;
        if (Loops ?? clip.Loops)
        {
            Position = clip.Length > 0 ? Maths.Repeat(Position, clip.Length) : 0;
        }
        else if (Position >= clip.Length)
        {
            (Position, IsPlaying) = (clip.Length, false);
        }

        Show(clip);
    }

    internal override void Step(float seconds)
    {
        if (IsPlaying)
        {
            Evaluate(seconds);
        }
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        if (PlaysOnEnable)
        {
            Play();
        }
    }

    private void Show(AnimationClip clip)
    {
        if (_binding?.Clip != clip)
        {
            var table = new ChannelTable([clip]);
            _binding = new Binding(clip, table.SlotsOf(clip), new Pose(table), new BoneBinding(table, Transform, _binding?.Bones));
        }

        var (_, slots, pose, bones) = _binding;
        pose.Clear();
        pose.Add(clip, slots, Maths.InverseMix(0, clip.Length, Position), 1);
        pose.LayOver(bones.Begin(), 1, mask: null);
        bones.Write();
    }

    private sealed record Binding(AnimationClip Clip, int[] Slots, Pose Pose, BoneBinding Bones);
}
