namespace Server;

/// <summary>Brings heroes who are not in the game to the point at which they begin.</summary>
internal sealed class Nursery(World world)
{
    private GameContent Content => world.Content;

    /// <summary>What a new hero has, and where it stands.</summary>
    public void Outfit(Hero hero)
    {
        Give(hero, Content.Row<RoleMetaData>(hero.Class).initItem);
        hero.Quest = Quests.StepAt(Content.Rows<QuestMetaData>()[0]);
        hero.Home = new(CopyIds.Tutorial);
        if (!world.Options.HasTutorial)
        {
            Raise(hero, Content.Row<QuestMetaData>(hero.Quest.Id).next);
        }
    }

    /// <summary>Puts the hero at that quest, in the town, with the rewards of all quests on the way. 0 is the story's end.</summary>
    public void Raise(Hero hero, int questId)
    {
        while (hero.Quest.Id != questId && Content.Find<QuestMetaData>(hero.Quest.Id) is { } quest)
        {
            Give(hero, quest.items);
            world.Levels.Add(hero, quest.experience);
            hero.Quest = Quests.StepAt(Content.Find<QuestMetaData>(quest.next));
            hero.Home = new(CopyIds.Town);
        }
    }

    /// <summary>What can be worn is put on.</summary>
    public void Give(Hero hero, Dictionary<int, int>? items)
    {
        foreach (var (row, count) in world.Inventory.Fitting(hero, items))
        {
            var item = Inventory.Stack(hero, row, count);
            hero.Title = row.connectChenHao != 0 ? row.connectChenHao : hero.Title;
            if (Wardrobe.IsWearable(item))
            {
                hero.WornIn(item.Slot)?.IsWorn = false;
                item.IsWorn = true;
            }
        }
    }
}
