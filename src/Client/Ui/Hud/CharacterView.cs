namespace Client.Ui;

/// <summary>What scripts read of any character in the scene, by its object id. One that is not there answers with nothing, and no error.</summary>
[Exported]
public static class CharacterView
{
    public static bool IsAlive(int objID) => Find(objID) is { } entity && RecordOf(entity)?.IsDead != true;

    public static bool IsBoss(int objID) => EntityUtil.IsBossMonster(objID);

    public static bool IsCart(int objID) => Find(objID) is Monster { IsCart: true };

    public static bool IsTeammate(int objID) => Find(objID) is { } entity && ProxyUtil.TeamProxy?.IsTeammate(entity.GUID) == true;

    public static string Name(int objID) => RecordOf(Find(objID))?.Name ?? "";

    public static int Level(int objID) => RecordOf(Find(objID))?.Level ?? 0;

    public static float Health(int objID) => MathF.Max(RecordOf(Find(objID))?.CurHP ?? 0, 0);

    public static float MaxHealth(int objID) => Find(objID)?.EntityAttributeInfo?.GetAttributeFinalValueByType(AttributeType.MAX_HP) ?? 0;

    public static Vector3 Position(int objID) => Find(objID)?.Transform.Position ?? Vector3.Zero;

    /// <summary>Along the ground, as taps measure it.</summary>
    public static float DistanceToHero(int objID) => Find(objID) is { } entity && ProxyUtil.MasterProxy?.MasterGO is { } hero
        ? ((entity.Transform.Position - hero.Transform.Position) with { Y = 0 }).Length()
        : float.PositiveInfinity;

    /// <summary>As a click on it would.</summary>
    public static void Tap(int objID) => Find(objID)?.OnTap();

    /// <summary>Blends into a state of the character's animator.</summary>
    public static void Perform(int objID, string state) => Find(objID)?.Animator?.CrossFade(state, 0.1f);

    /// <summary>Turns the hero to it.</summary>
    public static void Face(int objID)
    {
        if (Find(objID) is { } entity && ProxyUtil.MasterProxy?.MasterGO?.Transform is { } hero)
        {
            hero.LookAt(entity.Transform.Position with { Y = hero.Position.Y });
        }
    }

    private static Entity? Find(int objID) => objID == 0 ? null : EntityUtil.GetEntity(objID).Alive();

    private static EntityBasicInfo? RecordOf(Entity? entity) => entity is null or Npc or Gather ? null : entity.EntityBasicInfo;
}
