namespace Server;

/// <summary>The rules of fighting, in the order in which they hear of the world's events.</summary>
internal sealed class Fights
{
    public Fights(World world)
    {
        Skills = new(world);
        Buffs = new(world);
        Wounds = new(world);
        Pk = new(world);
        Casts = new(world);
        Blows = new(world);
        _ = new HitReports(world);
        Revival = new(world);
        Rage.Join(world);
    }

    public SkillBook Skills { get; }

    public Buffs Buffs { get; }

    public Wounds Wounds { get; }

    public PkRules Pk { get; }

    public Casts Casts { get; }

    public Blows Blows { get; }

    public Revival Revival { get; }
}
