namespace Engine.Tweening;

/// <summary>Leads one value from what <paramref name="read"/> gives at the start to <paramref name="to"/>.</summary>
internal sealed class ValueTween<T>(EngineObject? target, Func<T> read, Action<T> write, T to, float seconds, Arithmetic<T> arithmetic)
    : Tween(target, seconds) where T : struct
{
    private T _from;
    private T _end;

    private protected override void Begin()
    {
        _from = read();
        _end = IsRelative ? arithmetic.Add(_from, to) : to;
    }

    private protected override void Write(float progress) => write(progress < 1 ? arithmetic.Mix(_from, _end, Way(progress)) : _end);
}

/// <summary>What a tween must know of a kind of value. Mixing is not clamped: some eases overshoot.</summary>
internal sealed record Arithmetic<T>(Func<T, T, T> Add, Func<T, T, float, T> Mix);
