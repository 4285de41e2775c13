/*
 * Keeps rage in the hero's own attributes: gains and spending share one setter, which tells the
 * client of a real change, and each arrival sends the value again.
 */
using static GameData.AttributeType;

namespace Server;

/// <summary>Fills with blows given and taken, and pays for the transformation.</summary>
internal static class Rage
{
    public static void Join(World world) => world.Events.Arrived += Send;

    public static void Add(Player player, float amount)
    {
        if (player.World.Now >= player.Combat.Casts.TransformedUntil && !player.IsInTutorial)
        {
            // At 95 of 100 a gain of 10 stops at 100, and a further one sends nothing.
            Set(player, Math.Min(player.Attributes[ANGRY] + amount, player.Attributes[ANGRY_MAX]));
        }
    }

    /// <summary>
    /// Without the first test a maximum of 0 would count as full, since 0 &gt;= 0.
    /// </summary>
    public static bool IsFull(Player player) => player.Attributes[ANGRY_MAX] > 0 && player.Attributes[ANGRY] >= player.Attributes[ANGRY_MAX];

    /// <summary>
    /// Called once the transformation's cast has begun, so a refused one costs no rage.
    /// </summary>
    public static void Spend(Player player) => Set(player, 0);

    private static void Set(Player player, float rage)
    {
        if (rage != player.Attributes[ANGRY])
        {
            player.Attributes[ANGRY] = rage;
            Send(player);
        }
    }

    private static void Send(Player player)
    {
        if (player.Attributes[ANGRY_MAX] > 0 && !player.IsInTutorial)
        {
            player.Send(new S2C_AngryChanged { curAngry = player.Attributes[ANGRY], maxAngry = player.Attributes[ANGRY_MAX] });
        }
    }
}
