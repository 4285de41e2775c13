/*
 * Leaves ghosts of the owner behind at a steady interval, from a routine that starts when the
 * state is entered.
 */
namespace Client.Platform.Practice;

/// <summary>For as long as the state's other actions take.</summary>
public sealed class LeaveAfterImages : SparringAction
{
    private const float Seconds = 0.8f;
    private const float FadeSeconds = 0.65f;

    private Routine? _leaving;

    public Color Color { get; set; } = Color.White;

    /// <summary>Seconds.</summary>
    public float Every { get; set; } = 0.1f;

    protected override void OnEnter()
    {
        _leaving = Self.StartRoutine(Leave(Owner.GetComponent<AnimatorGhostController>()!));
        Finish();
    }

    /// <summary>
    /// The routine's loop has no end of its own, so it must be stopped here.
    /// </summary>
    protected override void OnExit() => _leaving?.Stop();

    private IEnumerator<Wait> Leave(AnimatorGhostController ghosts)
    {
        while (true)
        {
            // Waiting comes first: at 0.1, the first ghost appears a tenth of a second after
            // entry.
            yield return Wait.Seconds(Every);
            ghosts.AddGhost(Owner, Color, Seconds, FadeSeconds, intension: 1);
        }
    }
}
