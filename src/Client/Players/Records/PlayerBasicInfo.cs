namespace Client.Players;

/// <summary>Who a player is and whom it belongs to. The local player has one too.</summary>
public sealed class PlayerBasicInfo : EntityBasicInfo
{
    /// <summary>A <see cref="PlayerJob"/>.</summary>
    public int Job { get; set; }

    public int ServerId { get; set; }

    public int VipLevel { get; set; }

    public bool IsRiding { get; set; }

    /// <summary>A copy of a player that fights by a graph, such as the opponent of a duel.</summary>
    public bool IsMirror { get; set; }

    /// <summary>From 1 on, the player counts as evil.</summary>
    public int PkValue { get; set; }

    /// <summary>A <see cref="PKState"/>.</summary>
    public int PkState { get; set; }

    /// <summary>Bits of <see cref="PKFlag"/>.</summary>
    public int PkFlag { get; set; }

    public string? PkFactionFlag { get; set; }

    public long PkFactionGuid { get; set; }

    public long PkFactionFlagTime { get; set; }

    public long FactionGuid { get; set; }

    public string? FactionName { get; set; }

    /// <summary>0 for a plain member, else a row of the table of offices.</summary>
    public int FactionPermission { get; set; }

    public long TeamGuid { get; set; }

    public long TeamLeaderGuid { get; set; }

    public int TitleID { get; set; }

    public string? TitleText { get; set; }

    public long SpouseGUID { get; set; }

    public string? SpouseName { get; set; }

    /// <summary>The country, or the side in a battle.</summary>
    public int RaceType { get; set; }

    public int MountID { get; set; }

    public int WingMetaID { get; set; }
}
