using System.Numerics;

namespace Server;

/// <summary>
/// How far a character can have come since its last step that was believed. A client that is ahead of it is ignored
/// until walking would have brought it there, so a false step gains nothing and a lost one heals by itself.
/// </summary>
internal sealed class Reach(TimeProvider clock)
{
    // Above any mount.
    private const float MetresPerSecond = 20;

    // For a dash, and for steps that the network has delivered in a bunch.
    private const float MostSaved = 30;

    private float _saved = MostSaved;
    private long _lastStep = clock.GetTimestamp();

    public bool TryStep(Pose from, Pose to)
    {
        long now = clock.GetTimestamp();
        float earned = MetresPerSecond * (float)clock.GetElapsedTime(_lastStep, now).TotalSeconds;
        float left = _saved + earned - Vector3.Distance(new(from.X, from.Y, from.Z), new(to.X, to.Y, to.Z));
        if (left < 0)
        {
            return false;
        }

        (_saved, _lastStep) = (Math.Min(left, MostSaved), now);
        return true;
    }
}
