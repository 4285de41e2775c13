using Engine.Animation;
using Engine.Audio;
using Engine.Content;
using Engine.Rendering;
using Engine.Tweening;
using Engine.Ui;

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
/// or several that are passed evenly, points on a smooth curve; an empty one changes nothing.
/// </summary>
public class Travel : TimelineClip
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
            Actor.Transform.Position = Timeline.Transform.TransformPoint(Spline.At(Positions, share));
        }

        if (Facing.Length > 0)
        {
            Actor.Transform.LookAt(Timeline.Transform.TransformPoint(Spline.At(Facing, share)));
        }

        if (FieldOfView.Length > 0)
        {
            Actor.GetComponentInChildren<Camera>(includeInactive: true)?.FieldOfView = Along(FieldOfView, share);
        }
    }

    private static float Along(float[] values, float share)
    {
        float place = share * (values.Length - 1);
        int before = Math.Clamp((int)place, 0, values.Length - 1);
        return float.Lerp(values[before], values[Math.Min(before + 1, values.Length - 1)], place - before);
    }
}

/// <summary>A <see cref="Travel"/> of a camera that draws only meanwhile.</summary>
public sealed class Shot : Travel
{
    /// <summary>Behind everything, where the camera clears to a colour.</summary>
    public Color Background { get; set; } = Color.Black;

    protected override void OnEnter() => Switch(true);

    protected override void OnLeave() => Switch(false);

    protected override void OnEnterBackwards() => OnEnter();

    protected override void OnLeaveBackwards() => OnLeave();

    private void Switch(bool on)
    {
        if (Actor.GetComponent<Camera>() is { } camera)
        {
            (camera.Enabled, camera.Background) = (on, Background);
        }
    }
}

/// <summary>Fades the actor's <see cref="Group"/>, which stays as it ends.</summary>
public sealed class Fade : TimelineClip
{
    public float From { get; set; }

    public float To { get; set; } = 1;

    protected override void OnProgress(float share) => Actor.GetComponent<Group>()?.Alpha = float.Lerp(From, To, Ease.InOutQuad.At(share));
}

/// <summary>Blends the actor's animator into a state.</summary>
public sealed class Perform : TimelineClip
{
    public string State { get; set; } = "";

    public float Blend { get; set; } = 0.1f;

    public override string Label => State;

    // An actor without an animator may be the empty place for a figure that the game puts there.
    protected internal override void Check(Node actor, DataNode written)
    {
        if (actor.GetComponentInChildren<Animator>(includeInactive: true)?.Controller is { } controller
            && controller.Layers.All(layer => layer.Find(NameHash.Of(State)) is null))
        {
            throw written.Error($"\"{actor.Name}\" has no state \"{State}\". It has: {string.Join(", ", controller.StateNames())}.");
        }
    }

    protected override void OnEnter() => Actor.GetComponentInChildren<Animator>()?.CrossFade(State, Blend, normalizedTime: 0);
}

/// <summary>Plays a sound under the mixer's master volume. Unless it is given a length, it lasts as long as the sound.</summary>
public sealed class Sound : TimelineClip
{
    private float? _length;
    private EffectSource? _source;

    public AudioClip? Clip { get; set; }

    public float Volume { get; set; } = 1;

    /// <summary>Heard from where the actor stands.</summary>
    public bool Positional { get; set; }

    public override float Length
    {
        get => _length ?? Clip?.Length ?? 0;
        set => _length = value;
    }

    // A source of its own, so that sounds of one actor can overlap.
    protected override void OnEnter() => _source = Actor.Add(new EffectSource { Clip = Clip, Volume = Volume, Positional = Positional });

    protected override void OnLeave() => _source.Alive()?.Destroy();

    protected override void OnLeaveBackwards() => OnLeave();
}
