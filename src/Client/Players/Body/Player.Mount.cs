/*
 * Seats a player on a mount and takes them off it again. Mount checks the request, then reaches
 * SpawnMount either at once, from a template the proxy already holds, or through a load that ends
 * in LoadMountPrefabDone. SpawnMount places the model, seats the rider with SitDown and sets the
 * legs going. DisMount cancels a load that is still pending, or goes through StandUp, which
 * returns the model to the pool. The steps share _mount, _isSeated, MountID and _poseTimer, the
 * last of which polls until the riding pose shows and the name plate can be raised.
 */
using Engine.Animation;
using Engine.Content;

namespace Client.Players;

public sealed partial class Player
{
    private const string MountPool = "Mount";
    private const float PoseWaitInterval = 0.05f;

    /// <summary>
    /// Hashed once for the type, because the animator reports its states by hash. SpawnMount looks
    /// the rider's state up here to decide whether the mount starts out walking.
    /// </summary>
    private static readonly int[] WalkingStates =
    [
        .. new[]
        {
            "Move", "Mount_Move_QiLin", "Mount_Move_DaXiang", "Mount_Move_ShiZi", "Mount_Move_Yang", "Mount_Move_LaoHu",
            "Mount_Move_XiongMao", "Mount_Move_Ma", "Mount_Move_Lang",
        }.Select(name => NameHash.Of(name)),
    ];

    /// <summary>Lifts the name plate of a rider, beyond what the references give.</summary>
    public float healthBarModifyY;

    /// <summary>The height of the first reference is its local z.</summary>
    public bool healthBarReferenceObjectNormalZY;

    /// <summary>Nodes of the model whose local height differs between standing and riding.</summary>
    public Transform? healthBarReferenceObject0;
    public Transform? healthBarReferenceObject1;

    private Transform? _mount;
    private int _poseTimer = TimerManager.NoTimer;
    /// <summary>
    /// Taken in OnCreate, while the model still stands; the lift of the name plate is the riding
    /// height less this one.
    /// </summary>
    private float _standingReferenceHeight;
    /// <summary>
    /// Set by SitDown and cleared by StandUp or a despawn. It does not follow _mount: in a change
    /// of mounts the old model goes first, and the rider stays seated without one until the next is
    /// spawned.
    /// </summary>
    private bool _isSeated;

    public Transform? MountTF => _mount.Alive();

    private LatestLoads<EquipType> Loads => Outfit.Of(Node).Loads;

    /// <summary>The item of the last accepted request. A dismount leaves it.</summary>
    public int MountID { get; private set; }

    private protected override bool IsSeated => _isSeated;

    public void Mount(int mountID)
    {
        // A newer request replaces a load that is still pending, and does so even if it is itself
        // refused below.
        Loads.Cancel(EquipType.MOUNT);
        if (mountID == 0)
        {
            LogManager.LogAlertDebug($"Mount failed. mountID is 0. _transform:{Name} _objID:{ObjID}");
            MountID = 0;
            return;
        }

        // Checked before the old mount is touched, so that a refused rider keeps both the model
        // and MountID.
        if (RefusalOf(mountID) is { } refusal)
        {
            LogManager.LogError(refusal);
            return;
        }

        if (MountID != 0)
        {
            // Else the pool would hand it to the next rider with the local player's shader.
            MarkMount(false);
            ReturnMount();
        }

        if (MountItem.Find(mountID) is not { } item || ProxyUtil.MountProxy is not { } mounts)
        {
            return;
        }

        // Set before the model exists. That is why RefusalOf also asks for a live MountTF: the
        // same ID may be requested again while its load is still running.
        MountID = mountID;
        if (mounts.GetMountPrefab(item.TemplateName).Alive() is { } template)
        {
            SpawnMount(template, item);
        }
        else
        {
            // Registered under EquipType.MOUNT, the key by which Mount and DisMount cancel it.
            ResUtil.LoadPrefab(ResConst.MOUNT_CATEGORY, item.Group, item.TemplateName, Loads.Begin<Asset?>(EquipType.MOUNT, loaded => LoadMountPrefabDone(loaded, item)));
        }
    }

    public void DisMount()
    {
        // True when a load was pending. There may be no model yet, so the announcements and
        // effects of StandUp are needed only if the rider still sits from an earlier mount.
        if (Loads.Cancel(EquipType.MOUNT))
        {
            LogManager.LogAlertDebug($"DisMount interrupted. The player is mounting. transform:{Name}");

            // In a change of mounts the old one has gone already, and the rider would go on sitting in the air.
            if (_isSeated)
            {
                StandUp();
            }
        }
        else if (MountID == 0)
        {
            LogManager.LogAlertDebug($"DisMount failed. _mountID is 0. _transform:{Name}");
        }
        else if (MountTF is null)
        {
            LogManager.LogAlertDebug($"DisMount failed. _mountGO is null. _transform:{Name}");
        }
        else
        {
            StandUp();
        }
    }

    private static void Send(string name, object? body, string type) => AppFacade.Instance.SendNotification(name, body, type);

    /// <summary>
    /// Gives the text to log, or null when the player may mount.
    /// </summary>
    private string? RefusalOf(int mountID)
    {
        if (!EntityUtil.IsPlayer(ObjID))
        {
            return $"Failed to mount. The character is not 'Player'.  _transform:{Name} _objID:{ObjID}";
        }

        // Only the same mount is refused, and only while it is really there: a rider on 7 who asks
        // for 7 is turned down, but 9 is taken as a change of mounts.
        return PlayerBasicInfo switch
        {
            null => $"Mount failed.. PlayerBasicInfo is null. _transform:{Name} _objID:{ObjID}",
            { IsRiding: true } when mountID == MountID && MountTF is not null => $"Mount failed. The character({ObjID}) has ridden on the mount({MountID}). ",
            _ => null,
        };
    }

    private void LoadMountPrefabDone(Asset? loaded, MountItem item)
    {
        if (loaded is not Template template)
        {
            LogManager.LogError("LoadMountPrefabDone failed. mountPrefab is null. mountName:" + item.TemplateName);
        }
        else if (ProxyUtil.MountProxy is { } mounts)
        {
            // Stored under the template name, by which Mount looks it up before it loads anything.
            mounts.AddMountPrefab(item.TemplateName, template);
            SpawnMount(template, item);
        }
    }

    private void SpawnMount(Template template, MountItem item)
    {
        if (ObjectPoolUtil.Spawn(template, Vector3.Zero, Quaternion.Identity, MountPool) is not { } mount)
        {
            return;
        }

        if (mount.Layer != Node.Layer)
        {
            ModelParts.SetLayerInChildren(mount, Node, ModelParts.OwnLayer(Node));
        }

        _mount = mount.Transform;
        _mount.SetParent(Transform);
        if (PlayerBasicInfo is not { } basicInfo)
        {
            LogManager.LogError("PlayerBasicInfo is null.");
            return;
        }

        // A pooled model may still have the pose of its last use, so position and scale are taken
        // from the template again. A template scale of 2 with a job factor of 1.5 gives 3.
        var pose = template.Root.Transform;
        _mount.SetLocalPose(pose.LocalPosition, Quaternion.Identity, pose.LocalScale * item.ScaleFor(basicInfo.Job));
        // Comes after _mount is set, since MarkMount sends nothing without a live mount.
        if (IsLocal)
        {
            AnnounceLocalRide(true);
        }

        // Read before the riding state is asked for: the mount sets off at once under a rider who was walking.
        bool walks = Animator is { } rider && WalkingStates.Contains((rider.IsInTransition() ? rider.NextState() : rider.CurrentState()).NameHash);
        SitDown(item);
        mount.GetComponent<Steed>()?.Carry();
        if (mount.GetComponent<Animator>() is not { } legs)
        {
            LogManager.LogError("mountAnimator is null. _mountTF:" + mount.Name);
            return;
        }

        // The legs start from idle, and only then take up the walk if the rider was walking.
        AnimatorUtil.PlayAnimatorState(legs, MyAnimatorState.IDLE.Hash);
        if (walks)
        {
            new PlayerLocomotion(legs).DoMove(1);
        }

        UpdateSpeed();
        Send(NotiConst.MOUNT, Transform, "ShowMountEffect");
        // A hidden rider gets a hidden mount; Show switches it on later through MountTF.
        mount.SetActive(IsVisible);
    }

    private void SitDown(MountItem item)
    {
        var (seated, moving) = (NameHash.Of(item.RidingState), NameHash.Of(item.SecondRidingState));
        _isSeated = true;
        Animator?.Play(seated);
        // After a quick change of mounts the former wait may still be running, and it looks for
        // the former riding states.
        TimerUtil.Remove(ref _poseTimer);
        // Without the first reference there is no riding height to read, and the name plate stays
        // where it is.
        if (healthBarReferenceObject0.Alive() is not null)
        {
            _poseTimer = TimerUtil.Every(PoseWaitInterval, (_, _) => WaitMountAnimatorDone(seated, moving));
        }
    }

    /// <summary>Raises the name plate once the animator shows the riding pose, from which the height is read.</summary>
    private void WaitMountAnimatorDone(params ReadOnlySpan<int> ridingStates)
    {
        // Leaves the timer running, so the test is repeated at the next interval. A hidden rider,
        // whose animator is disabled, waits here until shown.
        if (Animator.Alive() is not { Enabled: true } rider || rider.IsInTransition() || !ridingStates.Contains(rider.CurrentState().NameHash))
        {
            return;
        }

        // With 1.0 standing, 1.4 riding and a modifier of 0.1 the lift is 0.5. It is added to the
        // original height and not to the current one, so that several rides do not add up.
        float lift = ReferenceHeight() - _standingReferenceHeight + healthBarModifyY;
        HealthBarParent.LocalPosition = HealthBarParent.LocalPosition with { Y = HealthBarOrgY + lift };
        LiftDragon(lift);
        TimerUtil.Remove(ref _poseTimer);
    }

    private void StandUp()
    {
        // Must come before ReturnMount, which clears the mount that MarkMount sends along.
        if (IsLocal)
        {
            AnnounceLocalRide(false);
        }

        ReturnMount();
        _isSeated = false;
        TimerUtil.Remove(ref _poseTimer);
        AnimatorUtil.PlayAnimatorState(Animator, MyAnimatorState.IDLE.Hash);
        HealthBarParent.LocalPosition = HealthBarParent.LocalPosition with { Y = HealthBarOrgY };
        LiftDragon(0);
        UpdateSpeed();
        Send(NotiConst.MOUNT, Transform, "ShowMountEffect");
    }

    /// <summary>
    /// Gives up the model only. The rider's pose and _isSeated are left to the caller, as Mount
    /// calls this between two rides.
    /// </summary>
    private void ReturnMount()
    {
        if (MountTF?.Node is { } mount)
        {
            // The mount of a hidden rider is inactive, and would otherwise go back to the pool
            // that way.
            mount.SetActive(true);
            ObjectPoolUtil.Despawn(mount, MountPool, returnToPool: true);
        }

        _mount = null;
        GetComponent<EntityControl>()?.ClearMountLocomotion();
    }

    private void AnnounceLocalRide(bool rides)
    {
        MarkMount(rides);
        Send(NotiConst.SHADOW, rides, "MasterMountStateChanged");
    }

    private void MarkMount(bool asLocal)
    {
        if (IsLocal && MountTF is { } mount)
        {
            Send(NotiConst.MOUNT, new object[] { mount, asLocal }, "MasterMountChangeToShaderX");
        }
    }

    /// <summary>
    /// The height is counted from the resting place, so 0 puts the dragon back.
    /// </summary>
    private void LiftDragon(float height)
    {
        if (GetComponent<Outfit>()?.Dragon is not null)
        {
            Send(NotiConst.AVATAR, new object[] { ObjID, height }, "UpdateDragonPosition");
        }
    }

    /// <summary>
    /// Adds the heights of both references, a missing one counting as 0: 0.9 and 0.3 give 1.2.
    /// OnCreate and the riding pose must be measured by this same sum, or their difference means
    /// nothing.
    /// </summary>
    private float ReferenceHeight()
    {
        var first = healthBarReferenceObject0.Alive()?.LocalPosition ?? default;
        return (healthBarReferenceObjectNormalZY ? first.Z : first.Y) + (healthBarReferenceObject1.Alive()?.LocalPosition.Y ?? 0);
    }
}
