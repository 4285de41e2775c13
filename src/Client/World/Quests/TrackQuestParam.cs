namespace Client.World;

/// <summary>What a quest link leads to.</summary>
public enum QuestHrefType
{
    NONE,
    NPC,
    MONSTER,
    GATHER,
    USE_ITEM,
}

/// <summary>How auto-play reaches a target on another map.</summary>
public enum TransferType
{
    NONE,

    /// <summary>By a request to the server.</summary>
    INSTANT,

    /// <summary>On foot, through the transfer point that leads there.</summary>
    TRANSFER_POINT,
}

/// <summary>The quest target to which the player has asked to be taken.</summary>
public sealed class TrackQuestParam(int questHrefType, int targetID, int questID, int copyMetaID, int transferType, Vector3 targetPosition = default)
{
    /// <summary>A <see cref="World.QuestHrefType"/> as its number.</summary>
    public int QuestHrefType { get; private set; } = questHrefType;

    /// <summary>The table id of an NPC, a monster, a gatherable or an item.</summary>
    public int TargetID { get; private set; } = targetID;

    public int QuestID { get; private set; } = questID;

    public int CopyMetaID { get; private set; } = copyMetaID;

    /// <summary>A <see cref="World.TransferType"/> as its number.</summary>
    public int TransferType { get; private set; } = transferType;

    /// <summary>Zero for an NPC.</summary>
    public Vector3 TargetPosition { get; } = targetPosition;

    public bool IsDone { get; set; }

    public void Reset() => TransferType = QuestHrefType = TargetID = QuestID = CopyMetaID = 0;
}

/// <summary>A place on another map or line, for auto-play to travel to.</summary>
public sealed class TrackTargetAcrossMap
{
    public Vector3 trarckPos;
    public int copyMetaID;
    public int line;
}
