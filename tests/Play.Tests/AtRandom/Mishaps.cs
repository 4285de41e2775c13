/*
 * Lists the faults that RandomGame.Play throws in between moves: links cut or silenced, sessions
 * ended, restarts. Play draws from here with a chance of one in four, or one in two for the last
 * deed of a chapter. Several entries first set out for another map, so that the fault strikes in
 * the middle of the change.
 */
namespace Play.Tests.AtRandom;

/// <summary>What befalls players at any moment. One more is one more line.</summary>
internal static class Mishaps
{
    /// <summary>
    /// A Deed without a condition needs the hero in play; this one lets mishaps strike on the stage
    /// or between maps too.
    /// </summary>
    private static readonly Func<RandomGame, bool> AtAnyTime = _ => true;

    public static readonly Deed[] All =
    [
        new("the link is cut", it => it.Game.CutLink(), AtAnyTime),
        new("the link is cut on the way", it => { SetOut(it, Moves.Departures); it.Game.CutLink(); }, AtAnyTime),
        new("the link is cut on the way out of a copy", it => { SetOut(it, Moves.LeaveCopy); it.Game.CutLink(); }, it => it.IsInCopy),
        new("the link falls silent on the way", it => { SetOut(it, Moves.Departures); it.Game.SilenceLink(); }, AtAnyTime),
        new("the link falls silent on the way out of a copy", it => { SetOut(it, Moves.LeaveCopy); it.Game.SilenceLink(); }, it => it.IsInCopy),
        new("the link falls silent", it => it.Game.SilenceLink(), AtAnyTime),
        new("the next link is cut too", it => { CutUntilDialled(it); it.Wait(1); it.Game.CutLink(); }, AtAnyTime),
        new("the next link falls silent at once", it => { CutUntilDialled(it); it.Game.SilenceLink(); }, AtAnyTime),
        new("the server is out of reach for a while", it => { it.Game.Server.IsReachable = false; it.Game.CutLink(); it.Game.Run(it.Between(1, 30)); it.Game.Server.IsReachable = true; }, AtAnyTime),
        new("the server ends the session", it => EndSession(it), it => it.HasSession),
        new("the session ends on the way", it => { SetOut(it, Moves.Departures); EndSession(it); }, it => it.HasSession),
        new("the server starts anew", it => it.Game.Server.Restart(), AtAnyTime),
        new("the game is killed and starts anew", it => it.Game.StartAnew(), AtAnyTime),
        new("a friend's link is cut", it => it.Lan.CutLink(), AtAnyTime),
    ];

    // The moments at which one side knows of the change and the other does not are short.
    private static void SetOut(RandomGame it, params Deed[] departures)
    {
        it.Do(departures);
        // With a delay of 0.1 s the wait is at most 0.4 s or 1.5 s, as picked; with no delay the
        // first choice means no wait.
        it.Game.Run(it.Between(0, it.Pick(4 * it.Game.Delay, 1.5f)));
    }

    private static void EndSession(RandomGame it)
    {
        // Asked again because the departure just made, such as logging out, may have ended the
        // session already.
        if (it.HasSession)
        {
            it.Game.Server.Server.Switches.Kick(it.One.Hero.Account!.Name);
        }
    }

    private static void CutUntilDialled(RandomGame it)
    {
        it.Game.CutLink();
        int dials = it.Game.Server.Dials;
        // Goes frame by frame to stop as soon as a new dial is counted, and gives up after ten
        // seconds' worth: 200 frames at 20 a second.
        for (int frames = 10 * it.Game.FrameRate; frames > 0 && it.Game.Server.Dials == dials; frames--)
        {
            it.Game.Step();
        }
    }
}
