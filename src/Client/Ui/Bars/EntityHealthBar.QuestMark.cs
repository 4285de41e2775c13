/*
 * Shows the quest mark for a status from 1 to 4. SetNpcStatusImage records the wanted status and
 * asks FetchQuestMark, which takes the sprite from QuestProxy, joins a running load or starts one.
 * The sprite may arrive much later, so ShowQuestMark compares it with _wantedQuestStatus before
 * drawing.
 */
using Engine.Rendering;

namespace Client.Ui;

// The mark over somebody who has a quest. Each sprite is loaded once, however many bars wait for it.
public sealed partial class EntityHealthBar
{
    public const string QUEST_STATUS_SPRITE_NAME = "picture_questStatus_00";

    private const string QuestMarkGroup = "UI_Common_Dialog_Equip_Escort";

    private int _wantedQuestStatus;

    /// <summary>1 to 4; any other hides the mark.</summary>
    public void SetNpcStatusImage(int npcStatus)
    {
        // Set before fetching, because a cached sprite is shown within the call.
        _wantedQuestStatus = npcStatus;
        if (npcStatus is < 1 or > 4)
        {
            LogManager.LogDebug($"npcStatus:{npcStatus}");
            _widgets?.QuestStatus.Enabled = false;
        }
        else if (ProxyUtil.QuestProxy is { } quests)
        {
            FetchQuestMark(quests, npcStatus, sprite => ShowQuestMark(npcStatus, sprite));
        }
    }

    private static void FetchQuestMark(QuestProxy quests, int status, Action<Sprite> show)
    {
        // A cached sprite that has been destroyed counts as missing and is loaded again.
        if (quests.GetQuestStatusSprite(status, out var cached) && cached.IsAlive())
        {
            show(cached);
        }
        else if (quests.GetQuestStatusSpriteLoadingCallBacks(status, out var waiting))
        {
            waiting.Add(show);
        }
        else if (ManagerUtil.ResourceManager is { } resources)
        {
            waiting = [];
            // Registered before the load starts, so that other bars asking meanwhile join this
            // list. The first caller is not in it and is answered on its own.
            quests.AddQuestStatusSpriteLoadingCallBacks(status, waiting);
            resources.LoadSprite("Texture", QuestMarkGroup, QUEST_STATUS_SPRITE_NAME + status, (Sprite sprite) =>
            {
                // Stored before anyone is answered, so a callback that asks again can find it
                // there instead of adding to the list being walked.
                quests.AddQuestStatusSprite(status, sprite);
                show(sprite);
                AppFacade.Instance.SendNotification(NotiConst.RESOURCE, QuestMarkGroup, "UnloadAssetBundle");
                Answer(waiting, sprite);
                quests.RemoveQuestStatusSpriteLoadingCallBacks(status);
            });
        }
    }

    private static void Answer(List<Action<Sprite>> waiting, Sprite sprite)
    {
        foreach (var (i, callback) in waiting.Index())
        {
            if (callback is null)
            {
                LogManager.LogError("cb is null. i:" + i);
            }

            callback?.Invoke(sprite);
        }
    }

    private void ShowQuestMark(int status, Sprite sprite)
    {
        // The bar may be gone or want another mark by now: if it asked for 2 and then for 3, the
        // late sprite for 2 is dropped.
        if (this.IsAlive() && status == _wantedQuestStatus && _widgets is not null)
        {
            _widgets.QuestStatus.Sprite = sprite;
            _widgets.QuestStatus.Enabled = true;
        }
    }
}
