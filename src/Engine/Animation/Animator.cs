using Engine.Rendering;

namespace Engine.Animation;

public enum AnimatorCulling
{
    AlwaysPose,

    /// <summary>While no camera shows the figure its bones stand still; states, times and root motion go on.</summary>
    PoseWhenSeen,
}

/// <summary>
/// Plays a controller on the nodes under it, which it finds by name. Reactivating the node starts it afresh;
/// disabling the component only holds it. States and parameters go by name or by <see cref="NameHash"/>.
/// </summary>
public sealed partial class Animator : Mover
{
    private readonly List<Renderer> _renderers = [];
    private AnimatorRun? _run;
    private BoneBinding? _bones;
    private bool _isBound;
    private int _activation;

    /// <summary>Another controller starts afresh.</summary>
    public AnimatorController? Controller { get; set; }

    public float Speed { get; set; } = 1;

    /// <summary>While it is off, <see cref="DeltaPosition"/> reads zero.</summary>
    public bool AppliesRootMotion { get; set; }

    public AnimatorCulling Culling { get; set; }

    /// <summary>Whether asking for a state that does not exist is logged.</summary>
    public bool LogsWarnings { get; set; } = true;

    /// <summary>The root motion of the last step, in the world.</summary>
    public Vector3 DeltaPosition =>
        AppliesRootMotion && Layer(0) is { } layer ? Transform.Rotation * (layer.Travel * Transform.WorldScale) : default;

    /// <summary>Clips never turn the root, so this is the node's rotation.</summary>
    public Quaternion RootRotation => Transform.Rotation;

    // Caught up on use and not in a hook: earlier components may already talk to it from their own enable hooks.
    private AnimatorRun? Running
    {
        get
        {
            if (_run?.Controller != Controller)
            {
                (_run, _isBound) = (Controller is null ? null : new AnimatorRun(Controller), false);
            }
            else if (_activation != Node.Activations)
            {
                _run?.Restart();
            }

            _activation = Node.Activations;
            return _run;
        }
    }

    /// <summary>Looks for the bones again, after nodes under it have been added or replaced.</summary>
    public void Rebind() => _isBound = false;

    public override void Evaluate(float seconds) => Advance(seconds, pose: true);

    internal override void Step(float seconds) => Advance(seconds, pose: Culling == AnimatorCulling.AlwaysPose || IsSeen());

    internal override void DeliverMotion()
    {
        bool heard = Node.Send<IAnimationMoveListener, Animator>(this, static (listener, animator) => listener.OnAnimationMove(animator));
        if (!heard && DeltaPosition is var delta && delta != Vector3.Zero)
        {
            Transform.Position += delta;
        }
    }

    private bool IsSeen()
    {
        if (!_isBound || _renderers.Count == 0 || _renderers.Exists(static renderer => renderer.IsDestroyed))
        {
            _renderers.Clear();
            Node.GetComponentsInChildren(_renderers, includeInactive: true);
            return true;
        }

        return _renderers.Exists(static renderer => renderer.SeenAt >= Time.FrameCount);
    }

    private void Advance(float seconds, bool pose)
    {
        if (Running is not { } run)
        {
            return;
        }

        foreach (var layer in run.Layers)
        {
            layer.Step(seconds * Speed);
        }

        if (pose)
        {
            run.Show(Bind(run));
        }
    }

    private BoneBinding Bind(AnimatorRun run)
    {
        if (!_isBound || _bones is null)
        {
            _bones = new BoneBinding(run.Controller.Channels, Transform, _bones);
            run.Bind(_bones);
            _isBound = true;
        }

        return _bones;
    }

    private LayerPlayer? Layer(int index) => Running?.Layers is { } layers && (uint)index < layers.Length ? layers[index] : null;
}
