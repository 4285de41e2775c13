namespace Client.Combat;

public enum AnimatorJumpState
{
    START,
    END,
}

/// <summary>Starts or ends a leap along the owner's facing. It never counts as done, so an essential one is repeated at every exit.</summary>
public sealed class AnimatorStateJumpEvent : AnimatorStateEvent
{
    /// <summary>Metres short of the target at which the leap halts.</summary>
    public float jumpGap = 1.5f;

    /// <summary>Times the running speed.</summary>
    public float jumpSpeedScale = 4;

    public AnimatorJumpState jumpState;

    private Entity? _entity;

    public override void Init(Node? owner, int animatorStateNameHash)
    {
        if ((_entity = owner?.GetComponent<Entity>()) is null)
        {
            LogManager.LogError("_ownerEntity is null. owner:" + owner?.Name);
        }
    }

    public override void Execute(Node owner)
    {
        if (!_entity.IsAlive())
        {
            return;
        }

        if (Enum.IsDefined(jumpState))
        {
            object[] jump = [jumpGap, jumpSpeedScale, _entity.ObjID, jumpState == AnimatorJumpState.START];
            AppFacade.Instance.SendNotification(NotiConst.SKILL, jump, "Jump");
        }
        else
        {
            LogManager.LogError("invalid jumpState:" + jumpState);
        }
    }
}

/// <summary>Only the player and a node found by name are places; the others move nothing.</summary>
public enum TeleportAnchor
{
    Player,
    SceneCenter,
    AnyDummy,
    FinalSkillDummy1,
    FinalSkillDummy2,
    FinalSkillDummy3,
}

public enum TeleportInfoType
{
    AnchorObject,
    AnchorTransform,
}

/// <summary>Puts the owner where an anchor is.</summary>
public sealed class AnimatorTeleportEvent : AnimatorStateEvent
{
    public bool refreshAnchorOnExecute;
    public TeleportAnchor teleportAnchor;

    /// <summary>The name of the node, for <see cref="TeleportAnchor.AnyDummy"/>.</summary>
    public string teleportAnchorInfo = "";

    public bool followAnchorOrientation;

    private Node? _anchor;

    private TeleportInfoType Kind => teleportAnchor >= TeleportAnchor.FinalSkillDummy1 ? TeleportInfoType.AnchorTransform : TeleportInfoType.AnchorObject;

    public override void Init(Node? owner, int animatorStateNameHash)
    {
        base.Init(owner, animatorStateNameHash);
        SetUpAnchorInfo(owner);
    }

    public override void Execute(Node owner)
    {
        if (refreshAnchorOnExecute || !_anchor.IsAlive())
        {
            SetUpAnchorInfo(owner);
        }

        ExecutionDone |= Kind == TeleportInfoType.AnchorTransform || _anchor.IsAlive();
        if (Kind == TeleportInfoType.AnchorObject && _anchor.Alive()?.Transform is { } anchor)
        {
            owner.Transform.LocalPosition = anchor.LocalPosition;
            if (followAnchorOrientation)
            {
                owner.Transform.LocalRotation = anchor.LocalRotation;
            }
        }
    }

    public void SetUpAnchorInfo(Node? owner) => _anchor = teleportAnchor switch
    {
        TeleportAnchor.Player when ProxyUtil.MasterProxy is { } master => master.MasterGO,
        TeleportAnchor.AnyDummy when teleportAnchorInfo.Length > 0 => Scenes.Find(teleportAnchorInfo),
        _ => _anchor,
    };
}
