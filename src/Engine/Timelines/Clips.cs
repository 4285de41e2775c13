using Engine.Animation;
using Engine.Audio;
using Engine.Rendering;
using Engine.Tweening;

namespace Engine.Timelines;

/// <summary>The actor is active for the length of the clip.</summary>
public sealed class Appear : TimelineClip
{
    protected override void OnEnter() => Actor.SetActive(true);

    protected override void OnLeave() => Actor.SetActive(false);

    protected override void OnEnterBackwards() => OnEnter();

    protected override void OnLeaveBackwards() => OnLeave();
}

/// <summary>
/// Carries the actor, a camera say, through points given in the timeline's own space. Each list holds one value that stays,
/// or several that are passed evenly; an empty one changes nothing.
/// </summary>
public sealed class Travel : TimelineClip
{
    public Vector3[] Positions { get; set; } = [];

    /// <summary>The points that it looks at.</summary>
    public Vector3[] Facing { get; set; } = [];

    /// <summary>Of the camera on or below the actor.</summary>
    public float[] FieldOfView { get; set; } = [];

    public Ease Ease { get; set; } = Ease.InOutQuad;

    protected override void OnProgress(float share)
    {
        share = Ease.At(share);
        if (Positions.Length > 0)
        {
            Actor.Transform.Position = Timeline.Transform.TransformPoint(Along(Positions, share, Vector3.Lerp));
        }

        if (Facing.Length > 0)
        {
            Actor.Transform.LookAt(Timeline.Transform.TransformPoint(Along(Facing, share, Vector3.Lerp)));
        }

        if (FieldOfView.Length > 0)
        {
            Actor.GetComponentInChildren<Camera>(includeInactive: true)?.FieldOfView = Along(FieldOfView, share, float.Lerp);
        }
    }

    private static T Along<T>(T[] values, float share, Func<T, T, float, T> mix)
    {
        float place = share * (values.Length - 1);
        int before = Math.Clamp((int)place, 0, values.Length - 1);
        return mix(values[before], values[Math.Min(before + 1, values.Length - 1)], place - before);
    }
}

/// <summary>Blends the actor's animator into a state.</summary>
public sealed class Perform : TimelineClip
{
    public string State { get; set; } = "";

    public float Blend { get; set; } = 0.1f;

    public override string Label => State;

    protected override void OnEnter() => Actor.GetComponentInChildren<Animator>()?.CrossFade(State, Blend, normalizedTime: 0);
}

/// <summary>Plays the actor's sound source, and stops it at the clip's end.</summary>
public sealed class Sound : TimelineClip
{
    /// <summary>Without one, the source's own.</summary>
    public AudioClip? Clip { get; set; }

    protected override void OnEnter()
    {
        var source = Actor.GetOrAddComponent<SoundSource>();
        source.Clip = Clip ?? source.Clip;
        source.Play();
    }

    protected override void OnLeave() => Actor.GetComponent<SoundSource>()?.Stop();
}
