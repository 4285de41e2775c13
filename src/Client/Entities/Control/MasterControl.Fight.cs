namespace Client.Entities;

// Whether the local player is in a fight, which changes what is shown of it.
public sealed partial class MasterControl
{
    // Between two foes a fight goes on.
    private const float FightLastsSeconds = 3;
    private const float FightDistanceSquared = 15 * 15;

    private float _foughtAt = float.NegativeInfinity;
    private float _health;

    /// <summary>The player has a living foe near by as their target, or loses health, or did so a moment ago.</summary>
    public bool IsFighting => Time.Now - _foughtAt < FightLastsSeconds;

    protected override void OnDisable()
    {
        // Death switches it off, before a frame could notice the last blow.
        if (!Enabled)
        {
            NoteFight();
        }
    }

    private void NoteFight()
    {
        float health = Player.EntityBasicInfo?.CurHP ?? 0;
        if (health < _health || (SkillTrackedTarget is { EntityBasicInfo.IsDead: false } foe && foe != Player
            && SkillTargets.DistanceSquared(Player, foe) < FightDistanceSquared))
        {
            _foughtAt = Time.Now;
        }

        _health = health;
    }
}
