namespace StaticData;

/// <summary>One step of the story, which is a single chain from the table's first row on. Scripts and server read it.</summary>
public sealed class QuestMetaData
{
    public int ID;
    public string? name;

    /// <summary>What the tracker says, with {0} for the progress and {1} for <see cref="count"/>.</summary>
    public string? task;

    /// <summary>The giver's words: up to three lines.</summary>
    public List<string>? offer;

    /// <summary>The receiver's words, or without one the narrator's.</summary>
    public List<string>? ending;

    /// <summary>The quest that follows; 0 at the story's end.</summary>
    public int next;
    public int chapter;

    /// <summary>The NPC who offers it. With 0 it begins when the one before it has ended.</summary>
    public int giver;

    /// <summary>A <see cref="GameData.QuestGoal"/>.</summary>
    public int goal;

    /// <summary>The monster, gatherable, item, cart or copy that the goal is about.</summary>
    public int target;
    public int count;

    /// <summary>The map on which the goal lies.</summary>
    public int copy;

    /// <summary>The goal's x and z on that map.</summary>
    public List<float>? at;

    /// <summary>How near to <see cref="at"/> an item must be used, or a cart must stop.</summary>
    public float radius;

    /// <summary>Monsters that come for the hero there, and how many of each.</summary>
    public Dictionary<int, int>? foes;

    /// <summary>An escort's number in the global list of routes, from 1.</summary>
    public int route;

    /// <summary>The x and z at which its cart waits, on the route's first map.</summary>
    public List<float>? start;

    /// <summary>The NPC who takes the report. With 0 it ends when its goal is met.</summary>
    public int receiver;

    /// <summary>The cutscene at its end, before the narrator speaks. Each class has one of its own, with its number behind this name.</summary>
    public string? cutscene;
    public int experience;

    /// <summary>Item and count. Of those that name a class, a hero gets only its own.</summary>
    public Dictionary<int, int>? items;
}
