/*
 * Sends bgmName on start as the "PlayBGM" notification that SoundCommand parses; null must not get
 * through, since there it means the current map's music.
 */
namespace Client.Presentation;

/// <summary>Asks for its scene's music.</summary>
public sealed class PlayBGM : Component
{
    /// <summary>"group/name".</summary>
    public string bgmName = "";

    protected override void OnStart()
    {
        if (string.IsNullOrEmpty(bgmName))
        {
            LogManager.LogError("bgmName is null or empty. " + Name);
        }
        else
        {
            AppFacade.Instance.SendNotification(NotiConst.SOUND, bgmName, "PlayBGM");
        }
    }
}
