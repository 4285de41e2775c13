namespace Client.Monsters;

public static class NpcConst
{
    /// <summary>The square of the distance within which a tap talks or gathers at once.</summary>
    public const float TRACK_SQR = 9;

    /// <summary>The pool of NPCs, and the resource category of their templates.</summary>
    public const string NPC = "Npc";

    /// <summary>The pool of gatherables.</summary>
    public const string GATHER = "Gather";
}
