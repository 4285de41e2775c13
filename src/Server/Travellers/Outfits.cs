namespace Server;

/// <summary>What travellers wear. Each owns all that the story gives, and shows only some of it.</summary>
internal static class Outfits
{
    // Not the story's own title: nobody but the player has become the lamps' keeper.
    private const int GateLeaper = 3;

    public static void Dress(Hero hero, Random chance)
    {
        foreach (var slot in hero.Items.Where(Wardrobe.IsWearable).GroupBy(item => item.Slot))
        {
            var chosen = IsOrnament(slot.Key) && chance.Happens(0.6f) ? null : chance.OneOf([.. slot]);
            slot.ToList().ForEach(item => item.IsWorn = item == chosen);
        }

        hero.Title = chance.Happens(0.3f) ? GateLeaper : 0;
    }

    /// <summary>The request for something else to wear, or for taking an ornament off.</summary>
    public static object? Change(Hero hero, Random chance)
    {
        Item[] choices = [.. hero.Items.Where(item => Wardrobe.IsWearable(item) && (!item.IsWorn || item.Slot is Slots.Wings or Slots.Festive))];
        return choices.Length == 0 ? null : chance.OneOf(choices) switch
        {
            { IsWorn: true } item => new C2S_TakeOffEquip { itemGUID = (ulong)item.Id },
            { Slot: Slots.Companion or Slots.Dragon } item when hero.WornIn(item.Slot) is null => null,
            var item => new C2S_TakeOnEquip { itemGUID = (ulong)item.Id },
        };
    }

    private static bool IsOrnament(int slot) => slot is Slots.Companion or Slots.Dragon or Slots.Wings or Slots.Festive;
}
