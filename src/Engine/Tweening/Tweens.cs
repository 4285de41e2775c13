namespace Engine.Tweening;

/// <summary>Starts tweens. Times are seconds; the ease is <see cref="Ease.OutExponential"/> unless another is chosen.</summary>
public static class Tweens
{
    private static readonly Arithmetic<float> Numbers = new((a, b) => a + b, float.Lerp);
    private static readonly Arithmetic<Vector2> Pairs = new(Vector2.Add, Vector2.Lerp);
    private static readonly Arithmetic<Vector3> Vectors = new(Vector3.Add, Vector3.Lerp);
    private static readonly Arithmetic<Quaternion> Rotations = new(Quaternion.Multiply, Quaternion.Slerp);

    /// <summary>Calls <paramref name="step"/> with the value in every frame, as long as <paramref name="owner"/> lives.</summary>
    public static Tween Value(EngineObject? owner, float from, float to, float seconds, Action<float> step) =>
        Property(owner, () => from, step, to, seconds);

    /// <inheritdoc cref="Value(EngineObject?, float, float, float, Action{float})"/>
    public static Tween Value(EngineObject? owner, Vector3 from, Vector3 to, float seconds, Action<Vector3> step) =>
        new ValueTween<Vector3>(owner, () => from, step, to, seconds, Vectors);

    /// <summary>From whatever <paramref name="read"/> gives when the tween begins.</summary>
    public static Tween Property(EngineObject? owner, Func<float> read, Action<float> write, float to, float seconds) =>
        new ValueTween<float>(owner, read, write, to, seconds, Numbers);

    /// <inheritdoc cref="Property(EngineObject?, Func{float}, Action{float}, float, float)"/>
    public static Tween Property(EngineObject? owner, Func<Vector2> read, Action<Vector2> write, Vector2 to, float seconds) =>
        new ValueTween<Vector2>(owner, read, write, to, seconds, Pairs);

    extension(Transform transform)
    {
        public Tween TweenLocalPosition(Vector3 to, float seconds) =>
            new ValueTween<Vector3>(transform, () => transform.LocalPosition, now => transform.LocalPosition = now, to, seconds, Vectors);

        /// <summary>Replaces a running scale tween of this node.</summary>
        public Tween TweenLocalScale(Vector3 to, float seconds) =>
            new ValueTween<Vector3>(transform, () => transform.LocalScale, now => transform.LocalScale = now, to, seconds, Vectors)
            {
                Channel = TweenChannel.Scale,
            };

        /// <summary>By the short way.</summary>
        public Tween TweenLocalRotation(Vector3 degrees, float seconds) => new ValueTween<Quaternion>(
            transform, () => transform.LocalRotation, now => transform.LocalRotation = now, Quaternion.Euler(degrees), seconds, Rotations);

        /// <summary>Trembles at random within <paramref name="range"/> on each axis. Replaces a running shake or punch.</summary>
        public Tween Shake(Vector3 range, float seconds) => new Jolt(transform, range, seconds, random: true);

        /// <summary>Is struck along <paramref name="range"/> and swings out. Replaces a running shake or punch.</summary>
        public Tween Punch(Vector3 range, float seconds) => new Jolt(transform, range, seconds, random: false);
    }
}
