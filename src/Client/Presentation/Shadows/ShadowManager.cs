/*
 * Keeps the projector node of the local player's shadow and loads two shadow prefabs. OnStart
 * loads the prefabs, polling first if the resource manager is not ready. SetMasterShadow has to
 * run before the mount and refresh calls can act, because it stores the node and reads both
 * projector sizes from the map's row. After that, Fit switches between the sizes, and the draw
 * target is marked dirty when the size or the meshes change.
 */
using Engine.Content;
using Engine.Rendering;

namespace Client.Presentation;

/// <summary>Owns the projector of the local player's shadow: aims it along the map's light, and sizes it for walking or riding.</summary>
public sealed class ShadowManager : Manager
{
    public const int SHADOW_TEXTURE_WIDTH_SMALL = 128;
    public const int SHADOW_TEXTURE_WIDTH_MIDDLE = 256;

    /// <summary>
    /// Widens the riding size only: a table entry of 10 gives a projector size of 14.
    /// </summary>
    private const float MountMargin = 1.4f;
    private const float PollInterval = 0.1f;

    // Weapon and clothes arrive a moment after the body.
    private const float DressingSeconds = 0.5f;

    /// <summary>
    /// Null before SetMasterShadow and after ClearMasterShadow. The node can also be destroyed from
    /// elsewhere, so it is read through Alive or IsAlive.
    /// </summary>
    private Node? _projectorNode;
    private int _waitingResInitedTimer = TimerManager.NoTimer;

    public Template? GlobalShadowProjectorPrefab { get; private set; }

    public Template? MeshShadowReceiverPrefab { get; private set; }

    /// <summary>
    /// Turns true only at the end of a complete SetMasterShadow. ClearMasterShadow leaves it alone;
    /// the ResetMasterShadow notification turns it off.
    /// </summary>
    [Transient]
    public bool MasterShadowIsInited { get; set; }

    /// <summary>
    /// Read once, when SetMasterShadow runs, so it must be set before that call to aim the
    /// projector.
    /// </summary>
    [Transient]
    public Quaternion MainLightRotation { get; set; } = Quaternion.Identity;

    public float PlayerProjectorSize { get; private set; }

    public float MountProjectorSize { get; private set; }

    /// <summary>
    /// This and the two properties below look the component up on each access and log when it is
    /// missing, so callers bind the result once instead of reading it twice.
    /// </summary>
    private Projector? Projector => OnProjectorNode<Projector>("_projector is null. _playerShadowProjectorGO:");

    private ShadowTextureRenderer? TextureRenderer => OnProjectorNode<ShadowTextureRenderer>("_shadowTextureRenderer is null. _playerShadowProjectorGO:");

    private ShadowDrawTarget? DrawTarget => OnProjectorNode<ShadowDrawTarget>("_drawTargetObject is null. _playerShadowProjectorGO:");

    /// <summary>Takes the projector out of the character, so that it does not turn with it.</summary>
    public void SetMasterShadow(Transform? projectorTF)
    {
        if (!projectorTF.IsAlive())
        {
            LogManager.LogError("projectorTF is null.");
            return;
        }

        // Stored before the checks below, so that ClearMasterShadow can still destroy the node
        // when the map has no usable row.
        _projectorNode = projectorTF.Node;
        projectorTF.SetParent(GameManager.ShadowParent);
        projectorTF.Name = "PlayerShadowProjector";
        projectorTF.Rotation = MainLightRotation;
        // A missing map or row ends here without a log, while a missing Projector has been logged
        // by its lookup. The node is already moved and turned by then, but not sized.
        if (ProxyUtil.MapProxy is not { } map || MetaDataManager.Instance.GetMapResMetaData(map.CopyMetaID) is not { } row || Projector is not { } projector)
        {
            return;
        }

        // The first entry is the size on foot and the second the size for riding. Further entries
        // are ignored; a null or shorter list is refused.
        if (row.projectorSize is not [var onFoot, var riding, ..])
        {
            LogManager.LogError("projectorSize needs two entries. copyMetaID:" + map.CopyMetaID);
            return;
        }

        projector.Near = row.nearClipPlane;
        (PlayerProjectorSize, MountProjectorSize) = (onFoot, riding * MountMargin);
        // The sizes must be assigned by now, because Fit reads them. It runs here so that a player
        // who is already riding when the map begins gets the larger shadow at once.
        if (ProxyUtil.MasterProxy?.BasicInfo is { } record && Fit(record.IsRiding) && DrawTarget is { } drawTarget)
        {
            TimerUtil.Once(DressingSeconds, SetCommandBufferDirty, drawTarget);
            MasterShadowIsInited = true;
        }
    }

    public void MasterMountStateChanged(bool riding)
    {
        if (Fit(riding))
        {
            RefreshMasterShadow();
        }
    }

    /// <summary>The character has new meshes.</summary>
    public void RefreshMasterShadow() => DrawTarget?.MarkCommandsDirty();

    public void ClearMasterShadow()
    {
        // Only logs: the two statements below cope with a missing node, so clearing twice does no
        // harm beyond the message.
        if (!_projectorNode.IsAlive())
        {
            LogManager.LogError("_playerShadowProjectorGO is null.");
        }

        _projectorNode.Alive()?.Destroy();
        _projectorNode = null;
    }

    protected override void OnStart()
    {
        // Has three outcomes: with no resource manager the value is null, neither case matches,
        // and no prefab is loaded.
        switch (ManagerUtil.ResourceManager?.IsInited())
        {
            case true:
                InitShadowData();
                break;
            case false:
                _waitingResInitedTimer = TimerUtil.Every(PollInterval, WaitingResInited);
                break;
        }
    }

    /// <summary>
    /// The target travels as the timer's parameter and may be destroyed during the delay, hence the
    /// Alive check.
    /// </summary>
    private static void SetCommandBufferDirty(object? param, float passedTime)
    {
        if (param is ShadowDrawTarget drawTarget)
        {
            drawTarget.Alive()?.MarkCommandsDirty();
        }
        else
        {
            LogManager.LogError("drawTargetObject is null.");
        }
    }

    /// <summary>
    /// The result arrives in a callback, so the prefab properties can still be null after this
    /// returns. A null result is dropped without a log; an asset of another kind logs the given
    /// message.
    /// </summary>
    private static void Load(string name, string wrongKind, Action<Template> keep) => ManagerUtil.ResourceManager?.LoadPrefab(NotiConst.SHADOW, "", name, loaded =>
    {
        if (loaded is Template template)
        {
            keep(template);
        }
        else if (loaded is not null)
        {
            LogManager.LogError(wrongKind);
        }
    });

    private void WaitingResInited(object? param, float passedTime)
    {
        if (ManagerUtil.ResourceManager?.IsInited() != true)
        {
            return;
        }

        if (_waitingResInitedTimer == TimerManager.NoTimer)
        {
            LogManager.LogError("_waitingResInitedTimer == -1");
            return;
        }

        InitShadowData();
        // Ends the poll; otherwise each further tick would request both prefabs again.
        TimerUtil.Remove(ref _waitingResInitedTimer);
    }

    private void InitShadowData()
    {
        Load("GlobalShadowProjector", "_globalShadowProjectorPrefab is null.", template => GlobalShadowProjectorPrefab = template);
        Load("MeshShadowReceiver", "_meshShadowReceiverPrefab is null.", template => MeshShadowReceiverPrefab = template);
    }

    /// <summary>
    /// Sets the projector's size and the square texture's side together: 256 for riding, 128 on
    /// foot. False means that a component was missing; if it was the texture renderer, the
    /// projector has already been resized.
    /// </summary>
    private bool Fit(bool riding)
    {
        if (Projector is not { } projector)
        {
            return false;
        }

        projector.OrthographicSize = riding ? MountProjectorSize : PlayerProjectorSize;
        if (TextureRenderer is not { } texture)
        {
            return false;
        }

        texture.TextureWidth = texture.TextureHeight = riding ? SHADOW_TEXTURE_WIDTH_MIDDLE : SHADOW_TEXTURE_WIDTH_SMALL;
        return true;
    }

    private T? OnProjectorNode<T>(string missing) where T : Component
    {
        var component = _projectorNode.Alive()?.GetComponent<T>();
        // Tells two failures apart: a living node that lacks the component is named in the error,
        // while a missing node gets a general message, which is only a debug alert when a
        // Projector was asked for.
        if (component is null && _projectorNode.IsAlive())
        {
            LogManager.LogError(missing + _projectorNode.Name);
        }
        else if (component is null && typeof(T) == typeof(Projector))
        {
            // The first thing asked for by a mount that changes between two maps.
            LogManager.LogAlertDebug("_playerShadowProjectorGO is null.");
        }
        else if (component is null)
        {
            LogManager.LogError("_playerShadowProjectorGO is null.");
        }

        return component;
    }
}
