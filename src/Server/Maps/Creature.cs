namespace Server;

/// <summary>An object with health, which can fight: a player, a monster or a mirror.</summary>
internal abstract class Creature(EntityType kind) : WorldObject(kind)
{
    public Attributes Attributes { get; protected set; } = new();

    public float Health
    {
        get => Attributes[AttributeType.CUR_HP];
        set => Attributes[AttributeType.CUR_HP] = Math.Clamp(value, 0, MaxHealth);
    }

    public float MaxHealth => Attributes[AttributeType.MAX_HP];

    public float Speed => Attributes[AttributeType.MOVE_SPEED];

    public bool IsDead => Health <= 0;
}
