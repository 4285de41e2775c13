using System.Globalization;

namespace Server;

/// <summary>Leads each hero along the chain of quests. A step and its reward are saved together, and told only then.</summary>
internal sealed class Quests
{
    // A talk opens within 3 m, and the last report of the player's place may be a stride old.
    private const float TalkingRange = 8;

    private readonly World _world;

    public Quests(World world)
    {
        _world = world;
        world.Requests.WhenPresent<C2S_AcceptQuest>(OnAccept);
        world.Requests.WhenPresent<C2S_CompleteQuest>(OnComplete);
        world.Events.Briefing += SendLog;
        world.Events.Killed += OnKilled;
        world.Inventory.Uses.Add(OnItemUsed);
        world.Travel.Gates.Refusals.Add((player, copy) => IsUntold(player, copy) ? ErrorId.None : ErrorId.NoSuchQuest);
    }

    /// <summary>A hero's place at the start of that quest, or behind the last.</summary>
    public static QuestStep StepAt(QuestMetaData? quest) => quest is null ? default : new(quest.ID, IsAccepted: quest.giver == 0);

    public static Vector3 PointOf(List<float>? place) => place is [var x, var z] ? new(x, 0, z) : default;

    /// <summary>The player's quest, if it has been accepted, has that kind of goal, and the goal is not met yet.</summary>
    public QuestMetaData? Open(Player player, QuestGoal goal) => AtWork(player) is { } quest && quest.goal == (int)goal ? quest : null;

    /// <summary>The player's quest, if it has been accepted and its goal is not met yet.</summary>
    public QuestMetaData? AtWork(Player player) =>
        player.Hero.Quest is { IsAccepted: true } step && Current(player) is { } quest && step.Progress < quest.count ? quest : null;

    /// <summary>Counts a deed for the player's quest, if that asks for it.</summary>
    public void Count(Player player, QuestGoal goal, int target)
    {
        if (Open(player, goal) is not { } quest || quest.target != target)
        {
            return;
        }

        SetProgress(player, player.Hero.Quest.Progress + 1);
        if (player.Hero.Quest.Progress >= quest.count && quest.receiver == 0)
        {
            Complete(player, quest);
        }
    }

    /// <summary>All that has been done for the player's quest was in vain.</summary>
    public void StartOver(Player player) => SetProgress(player, 0);

    /// <summary>The quest after that one, or null at the story's end.</summary>
    public QuestMetaData? Next(QuestMetaData quest) => _world.Content.Find<QuestMetaData>(quest.next);

    // A copy with a level script is a piece of the story, and is told in its turn.
    private bool IsUntold(Player player, CopyMetaData copy) =>
        string.IsNullOrEmpty(copy.levelGameplay) || Open(player, QuestGoal.Copy)?.target == copy.ID;

    private static string Text(int number) => number.ToString(CultureInfo.InvariantCulture);

    private static bool IsNear(Player player, int npcId) =>
        player.Room.Objects.Any(thing => thing is Npc npc && npc.RowId == npcId && player.DistanceTo(npc) <= TalkingRange);

    private QuestMetaData? Current(Player player) => _world.Content.Find<QuestMetaData>(player.Hero.Quest.Id);

    private static void SetProgress(Player player, int progress)
    {
        player.Hero.Quest = player.Hero.Quest with { Progress = progress };
        player.Save();
        player.Send(new S2C_UpdateQuest { questInfo = { new() { questID = player.Hero.Quest.Id, doingData = Text(progress) } } });
    }

    // "doingQuests" is "id|progress" or empty, and "doneQuests" the ids of all before it, joined with "|".
    private void SendLog(Player player)
    {
        var step = player.Hero.Quest;
        List<int> done = [];
        for (var quest = _world.Content.Rows<QuestMetaData>()[0]; quest is not null && quest.ID != step.Id; quest = Next(quest))
        {
            done.Add(quest.ID);
        }

        player.Send(new S2C_CharacterQuestInfo
        {
            doingQuests = step.IsAccepted ? $"{Text(step.Id)}|{Text(step.Progress)}" : "",
            doneQuests = string.Join('|', done.Select(Text)),
        });
    }

    private void OnAccept(Player player, C2S_AcceptQuest request)
    {
        var refusal = Current(player) is not { } quest || quest.ID != request.questID || player.Hero.Quest.IsAccepted ? ErrorId.NoSuchQuest
            : IsNear(player, quest.giver) ? ErrorId.None
            : ErrorId.TooFarAway;
        if (refusal == ErrorId.None)
        {
            player.Hero.Quest = player.Hero.Quest with { IsAccepted = true };
            player.Save();
        }

        player.Send(new S2C_AcceptQuest { error = refusal.ToRecord(), questID = request.questID });
    }

    private void OnComplete(Player player, C2S_CompleteQuest request)
    {
        uint id = request.questID.FirstOrDefault();
        var (step, quest) = (player.Hero.Quest, Current(player));
        var refusal = quest is null || quest.ID != id || !step.IsAccepted || step.Progress < quest.count ? ErrorId.NoSuchQuest
            : IsNear(player, quest.receiver) ? ErrorId.None
            : ErrorId.TooFarAway;
        if (refusal == ErrorId.None)
        {
            Complete(player, quest!);
        }
        else
        {
            player.Send(new S2C_CompleteQuest { error = refusal.ToRecord(), questID = id });
        }
    }

    private void Complete(Player player, QuestMetaData quest)
    {
        var next = player.Hero.Quest = StepAt(Next(quest));
        player.Save();
        player.Send(new S2C_CompleteQuest { questID = (uint)quest.ID });
        _world.Inventory.Reward(player, quest.items);
        _world.Levels.Give(player, quest.experience);
        if (next.IsAccepted)
        {
            player.Send(new S2C_AcceptQuest { questID = (uint)next.Id });
        }
    }

    private void OnKilled(Creature victim, Creature? killer)
    {
        if (victim is IQuarry quarry)
        {
            foreach (var hunter in quarry.Hunters.ToArray())
            {
                Count(hunter, QuestGoal.Kill, quarry.RowId);
            }
        }
    }

    private ErrorId? OnItemUsed(Player player, ItemMetaData item, C2S_ItemUse request)
    {
        // The story's items must not be used up anywhere else.
        if (!_world.Content.Rows<QuestMetaData>().Any(quest => quest.goal == (int)QuestGoal.Use && quest.target == item.ID))
        {
            return null;
        }

        if (Open(player, QuestGoal.Use) is not { } quest || quest.target != item.ID)
        {
            return ErrorId.NotNow;
        }

        if (player.Room.Copy.ID != quest.copy || player.Position.DistanceTo(PointOf(quest.at)) > quest.radius)
        {
            return ErrorId.WrongPlace;
        }

        Count(player, QuestGoal.Use, item.ID);
        return ErrorId.None;
    }
}

/// <summary>A creature whose death a quest can ask for.</summary>
internal interface IQuarry
{
    /// <summary>In the table of monsters.</summary>
    int RowId { get; }

    /// <summary>All for whom its death counts, so that nobody can take a kill from another.</summary>
    IEnumerable<Player> Hunters { get; }
}
