/*
 * Holds what quest tracking shares between commands, and a cache of status sprites with the
 * callbacks that wait for them. A user asks for the sprite first, then for a waiting list to join,
 * and registers a new list only if neither exists. Whoever loads the sprite adds it and removes
 * the list.
 */
using System.Diagnostics.CodeAnalysis;
using Engine.Rendering;

namespace Client.World;

/// <summary>The tracked quest target, and the marks over the heads of NPCs. Quests themselves are the scripts'.</summary>
public sealed class QuestProxy() : BaseProxy(NAME)
{
    public new const string NAME = "QuestProxy";

    private readonly Dictionary<int, Sprite> _statusSprites = [];
    private readonly Dictionary<int, List<Action<Sprite>>> _waitingForSprites = [];

    public TrackQuestParam? TrackQuestParam { get; set; }

    /// <summary>The server has answered a request to gather, for better or worse.</summary>
    public bool CurrGatherDone { get; set; }

    public void AddQuestStatusSprite(int questStatus, Sprite sprite)
    {
        // A destroyed sprite counts as missing, so it can be replaced without an error.
        if (GetQuestStatusSprite(questStatus, out _))
        {
            LogManager.LogError("The quest status sprite is already existed. questStatus:" + questStatus);
        }
        else
        {
            _statusSprites[questStatus] = sprite;
        }
    }

    public bool GetQuestStatusSprite(int npcStatus, [NotNullWhen(true)] out Sprite? sprite) =>
        (sprite = _statusSprites.GetValueOrDefault(npcStatus).Alive()) is not null;

    public void AddQuestStatusSpriteLoadingCallBacks(int npcStatus, List<Action<Sprite>> callBacks)
    {
        // The first list stays; a later caller must add to that one, or its callbacks are not
        // kept.
        if (!_waitingForSprites.TryAdd(npcStatus, callBacks))
        {
            LogManager.LogError("The quest status sprite is loading now. npcStatus:" + npcStatus);
        }
    }

    /// <summary>True while the sprite is being loaded.</summary>
    public bool GetQuestStatusSpriteLoadingCallBacks(int npcStatus, [NotNullWhen(true)] out List<Action<Sprite>>? callBacks) =>
        _waitingForSprites.TryGetValue(npcStatus, out callBacks);

    public void RemoveQuestStatusSpriteLoadingCallBacks(int npcStatus)
    {
        if (!_waitingForSprites.Remove(npcStatus))
        {
            LogManager.LogError("The quest status sprite is not loading now. npcStatus:" + npcStatus);
        }
    }

    public override void OnClear()
    {
        (TrackQuestParam, CurrGatherDone) = (null, false);
        // Waiting callbacks are dropped without being called, while the sprites already loaded
        // stay cached.
        _waitingForSprites.Clear();
    }
}
