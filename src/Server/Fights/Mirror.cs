namespace Server;

/// <summary>A copy of a hero to duel with. The challenger's client drives it; the server keeps its health.</summary>
internal sealed class Mirror : Creature
{
    // With one it would fall to whoever holds a single button.
    private const int Lives = 2;

    private readonly GameContent _content;

    public Mirror(Hero hero, World world) : base(EntityType.MIRROR_PLAYER)
    {
        (Hero, _content) = (hero, world.Content);
        Attributes = PlainAttributes();
        world.Fights.Buffs.Adjust(this);
    }

    public Hero Hero { get; }

    public override void AnnounceTo(Player viewer)
    {
        var info = HeroRecords.Visible(Hero).With(info => info.attrInfo, Attributes.ToRecords());
        (info.objectID, info.mapId, info.pkInfo) = (Id, Room.MapId, new() { factionFlag = "" });
        (info.posX, info.posY, info.posZ, info.heading) = Pose;
        viewer.Send(new S2C_AddMirrorPlayer { characterInfo = info });
    }

    protected override Attributes PlainAttributes()
    {
        var attributes = Attributes.Of(Hero, _content);
        attributes[AttributeType.CUR_HP] = attributes[AttributeType.MAX_HP] *= Lives;
        return attributes;
    }
}
