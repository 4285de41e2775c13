using Engine.Interaction;
using Engine.Ui;

namespace Client.World;

/// <summary>A first touch shows how to skip the cutscene, and a touch while that shows skips it.</summary>
public sealed class CutsceneOnClick : Component
{
    private const float TipSeconds = 2;

    private Text? _tip;
    private CutsceneProxy? _cutscenes;
    private float _tipShownUntil;

    protected override void OnCreate()
    {
        var holder = Node.FindChild("TxtClickTip");
        _tip = holder?.GetComponent<Text>();
        _tip?.Enabled = false;
        if (_tip is null)
        {
            LogManager.LogError(holder is null ? "txtClickTipTF is null. transform:" + Name : "_txtTip is null. txtClickTipTF:" + holder.Name);
        }
    }

    // On real time, like the cutscene: a level script may have frozen the game's.
    protected override void OnFrame()
    {
        bool showsTip = Time.UnscaledNow < _tipShownUntil;
        if (Input.TouchCount > 0 && (_cutscenes ??= ProxyUtil.CutsceneProxy) is { IsListen: true })
        {
            if (showsTip)
            {
                AppFacade.Instance.SendNotification(NotiConst.CUTSCENE, null, "StopCutscene");
            }
            else
            {
                (_tipShownUntil, showsTip) = (Time.UnscaledNow + TipSeconds, true);
            }
        }

        _tip.Alive()?.Enabled = showsTip;
    }
}
