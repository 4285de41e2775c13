namespace Server;

/// <summary>A hero against the mirror of another, whom the challenger's own client drives.</summary>
internal sealed class Duel(Room room) : CopyRun(room)
{
    private const int FairLevels = 1;

    // Without it, two skills would end the duel.
    private const int BluntedBlades = 40;

    public override void OnLeaving(Player player)
    {
        base.OnLeaving(player);
        World.Fights.Buffs.RemoveAll(player);
    }

    protected override void OnKilled(Creature victim, Creature? killer) => Decide(_ => victim is Mirror);

    // A hero of about the challenger's level who has left the tutorial, or else a traveller made for it.
    protected override void Begin(Player first)
    {
        var peers = World.Accounts.Heroes.Where(hero => hero != first.Hero && hero.Account != first.Hero.Account
            && Math.Abs(hero.Level - first.Hero.Level) <= FairLevels && hero.Home.CopyId != CopyIds.Tutorial).ToArray();
        var rival = peers.Length > 0 ? peers[Room.Chance.Next(peers.Length)] : World.Travellers.MakeHero(first.Hero.Level - FairLevels);
        var corner = Room.Wave.GetBornPoint(1);
        var mirror = Room.Add(new Mirror(rival, World) { Pose = new(corner.position.ToVector3(), corner.heading) });
        foreach (var duellist in (Creature[])[first, mirror])
        {
            World.Fights.Buffs.Give(duellist, World.Content.Row<BuffMetaData>(BluntedBlades), duellist);
        }
    }
}
