namespace Client.Platform;

/// <summary>A recharge order, as the scripts write it in JSON.</summary>
public sealed class PlatformZeusInfo
{
    public string serial = "";
    public int serverID;
    public string serverName = "";
    public string playerGUID = "";
    public string playerName = "";
    public int playerLevel;
    public int playerVipLevel;
    public int yuanbao;
    public string factionName = "";
    public int zeusPosition;
    public string zeusID = "";

    /// <summary>The price.</summary>
    public float zeusAmount;
    public string zeusName = "";
    public int zeusCount;
    public string zeusDes = "";
    public string platformSign = "";
    public string callbackUrl = "";
}

/// <summary>What the channel hands back to the game's server with a paid order.</summary>
public sealed class ZeusExtraInfo
{
    public int sid;
    public int zeusId;
    public long characterGuid;
    public string zeusOrder = "";

    public static ZeusExtraInfo Of(PlatformZeusInfo info) =>
        new() { sid = info.serverID, zeusId = info.zeusPosition, characterGuid = long.Parse(info.playerGUID), zeusOrder = info.serial };
}
