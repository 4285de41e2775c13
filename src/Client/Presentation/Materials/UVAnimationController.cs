namespace Client.Presentation;

/// <summary>Lets a node's texture scroll for a while, and then calls back.</summary>
public sealed class UVAnimationController : Component
{
    private const float NotRunning = -1;

    public Node? playObj;

    private float _secondsLeft = NotRunning;
    private Action? _completed;

    /// <summary>With a time of 0 or less it scrolls until it is stopped.</summary>
    public void StartUVAnimation(Vector2 uvOffsetSpeed, float lastTime, Action? func)
    {
        if (SetSpeed(uvOffsetSpeed))
        {
            (_secondsLeft, _completed) = (lastTime, func);
        }
    }

    public void StopUVAnimation()
    {
        if (SetSpeed(Vector2.Zero))
        {
            _secondsLeft = NotRunning;
            _completed?.Invoke();
        }
    }

    protected override void OnFrame()
    {
        if (_secondsLeft > 0 && (_secondsLeft -= Time.Delta) <= 0)
        {
            StopUVAnimation();
        }
    }

    private bool SetSpeed(Vector2 speed)
    {
        if (playObj.Alive() is not { } node)
        {
            LogManager.LogError("playObj is null.");
            return false;
        }

        node.GetOrAddComponent<UVAnimation>().uvOffsetSpeed = speed;
        return true;
    }
}
