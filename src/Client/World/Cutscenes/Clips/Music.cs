using Engine.Timelines;

namespace Client.World;

/// <summary>Changes the music, as "group/name".</summary>
public sealed class Music : TimelineClip
{
    public string Piece { get; set; } = "";

    /// <summary>The map's own music comes back when the clip is left.</summary>
    public bool Returns { get; set; }

    public override string Label => Piece;

    protected override void OnEnter() => AppFacade.Instance.SendNotification(NotiConst.SOUND, Piece, "PlayBGM");

    protected override void OnLeave()
    {
        if (Returns)
        {
            AppFacade.Instance.SendNotification(NotiConst.SOUND, null, "PlayBGM");
        }
    }
}
