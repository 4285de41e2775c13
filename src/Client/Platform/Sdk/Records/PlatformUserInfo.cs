namespace Client.Platform;

/// <summary>What a channel says about the account that has logged in. The scripts get it as JSON.</summary>
public sealed class PlatformUserInfo
{
    public string pUserId = "";

    /// <summary>A second login value, where the channel has one.</summary>
    public string pwd = "";

    /// <summary>The channel's kind of account.</summary>
    public string pAccount = "";
    public string pName = "";
    public string pSession = "";
    public string extra = "";
}
