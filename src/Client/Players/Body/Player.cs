/*
 * Keeps up what a player's character shows and suffers: visibility, shadows, damage, death,
 * revival and speed. The records come from the proxies by object id and may be missing, so the
 * methods test for null, and most log it and leave. A change of IsVisible runs Show, which passes
 * the new value on to clothes, weapons, mount, companion, animator and shadow. OnCreate has to run
 * before any ride, since it measures the standing height, and OnDespawned clears the riding state
 * before the body is used again.
 */
using Engine.Rendering;

namespace Client.Players;

/// <summary>The character of a player: the local one, another, or a mirror. Its records are found anew by its object id on every use.</summary>
public sealed partial class Player : Entity
{
    /// <summary>The simple shadow; <see cref="Entity.projectorTF"/> is the detailed one.</summary>
    public Transform? otherProjectorTF;
    public RainController? rainController;
    public AudioEventExtraSetting hitAudioEventExtraSetting = new();
    public AudioEvent? hitAudioEvent;

    private MorphSkill? _morphSkill;
    private SkillInfo? _skillInfo;

    /// <summary>Hides or shows the character with all that hangs on it. The base's flag of this name has no such effects.</summary>
    [Transient]
    public new bool IsVisible
    {
        get => base.IsVisible;
        set
        {
            // Setting the same value again does nothing, so Show runs only on a real change.
            if (value != base.IsVisible)
            {
                base.IsVisible = value;
                Show(value);
            }
        }
    }

    /// <summary>
    /// The local player's record comes from MasterProxy, that of another player or a mirror from
    /// PlayerProxy. Any other kind of entity is logged and gets null.
    /// </summary>
    public PlayerInfo? PlayerInfo
    {
        get
        {
            PlayerInfo? info = null;
            if (IsLocal)
            {
                info = ProxyUtil.MasterProxy?.PlayerInfo;
            }
            else if (!EntityUtil.IsPlayer(ObjID) && !EntityUtil.IsMirrorPlayer(ObjID))
            {
                LogManager.LogError($"entity is not player. objID: {ObjID} transform:{Name}");
            }
            else if (ProxyUtil.PlayerProxy is { } players)
            {
                info = players.GetPlayerInfo(ObjID);
            }
            else
            {
                // Without the proxy nothing can be said about the record, so this getter logs
                // nothing; PlayerBasicInfo still does.
                return null;
            }

            if (info is null)
            {
                LogManager.LogError("'playerInfo' is null. transform:" + Name);
            }

            return info;
        }
    }

    public PlayerBasicInfo? PlayerBasicInfo
    {
        get
        {
            var basicInfo = PlayerInfo?.BasicInfo;
            if (basicInfo is null)
            {
                LogManager.LogError("'basicInfo' is null. transform:" + Name);
            }

            return basicInfo;
        }
    }

    /// <summary>Whether the character stands in a safe area, where no player is hurt.</summary>
    public bool IsSheltered => ProxyUtil.WaveProxy?.CheckCanReleaseSkill(Transform.Position) == false;

    /// <summary>
    /// Found once and kept until the component dies, then looked up again.
    /// </summary>
    public MorphSkill? MorphSkill => _morphSkill = _morphSkill.Alive() ?? GetComponent<MorphSkill>();

    public SkillInfo? SkillInfo => _skillInfo = _skillInfo.Alive() ?? GetComponent<SkillInfo>();

    private bool IsLocal => EntityUtil.IsMaster(ObjID);

    // Looked up on use: a pooled body changes hands between the two controls, and may die before its start hook has run.
    private MasterControl? MasterCtrl => GetComponent<MasterControl>();

    private PlayerControl? PlayerCtrl => GetComponent<PlayerControl>();

    /// <summary>
    /// Rain logs a missing controller and returns null, and the call is then skipped.
    /// </summary>
    public void StartRain() => Rain("StartRain failed. rainController is nil. _transform:")?.StartRain();

    public void StopRain() => Rain("StopRain failed. rainController is nil. _transform:")?.StopRain();

    /// <summary>
    /// Exactly one of the two shadows is asked for here. To have neither, as for a hidden
    /// character, SetProjectors is called directly.
    /// </summary>
    public void SetDetailShadow(bool value) => SetProjectors(detailed: value, simple: !value);

    /// <summary>
    /// Lets through only damage that can count, and hands it to SendDamage. The dead are passed
    /// over without a log, while missing or malformed data is logged and dropped.
    /// </summary>
    public override void ApplyDamage(DamageEvent damageEvent)
    {
        if (PlayerBasicInfo is not { } basicInfo)
        {
            LogManager.LogError("BasicInfo is null.");
        }
        else if (basicInfo.IsDead)
        {
            return;
        }
        else if (damageEvent.DamageContent is not { } content)
        {
            LogManager.LogError("damageContent is null.");
        }
        else if (!content.miss && content.damage < 0)
        {
            LogManager.LogError("damageContent.damage < 0. damageID:" + content.damageID);
        }
        else if (basicInfo.CurHP > 0)
        {
            SendDamage(damageEvent, false);
        }
    }

    public void PlayHitSound() => AudioEventPlayer.Instance?.PlaySound(hitAudioEvent, hitAudioEventExtraSetting);

    public void CharacterIsDead(Transform? attackerTF = null)
    {
        bool isMirror = EntityUtil.IsMirrorPlayer(ObjID);
        if (!isMirror && !EntityUtil.IsPlayer(ObjID))
        {
            return;
        }

        // A disabled control ends no transformation, and would leave the player unseen for good.
        if (SkillInfo is { IsDoingMorphSkill: true })
        {
            PlayerCtrl?.ReadyToFinishMorphSkill();
        }

        Animator?.SetBool(MyAnimatorState.DEATH.Hash, true);
        PlayerCtrl?.Enabled = false;
        // A mirror is driven by its state machine, the local player by MasterControl. Another
        // player has neither to stop here, and the line above has already halted its
        // PlayerControl.
        Component? mind = isMirror ? StateMachine : MasterCtrl;
        mind?.Enabled = false;
    }

    public void Revive()
    {
        // The record is revived first, because the health sent to Lua is read from it afterwards.
        if (PlayerInfo is { } record)
        {
            record.Revive();
            if (IsLocal)
            {
                AppFacade.Instance.SendNotificationToLua("UpdateMasterHP", record.BasicInfo?.CurHP);
            }
        }

        // A hidden body's animator has never taken the flag, and would fall as soon as it is shown.
        if (Animator is { Enabled: false } resting)
        {
            resting.SetBool(MyAnimatorState.DEATH.Hash, false);
        }

        // A mirror only goes back to idle; a player is revived through whichever control the body
        // carries.
        if (!EntityUtil.IsPlayer(ObjID))
        {
            Idle();
        }
        else
        {
            GetComponent<EntityControl>()?.Revive();
        }
    }

    /// <summary>
    /// Reads the final move speed and gives it to the agent and to the companion, so that both keep
    /// pace. Mounting and standing up call it again.
    /// </summary>
    public override void UpdateSpeed()
    {
        if (EntityAttributeInfo is not { } attributes)
        {
            LogManager.LogError("EntityAttributeInfo is null. " + Name);
            return;
        }

        float speed = attributes.GetAttributeFinalValueByType(AttributeType.MOVE_SPEED);
        NavMeshAgent?.Speed = speed;
        // Having no companion is normal and ends here; one that is registered but dead is logged
        // below.
        if (ProxyUtil.WuHunProxy is not { } companions || !companions.GetWuHun(ObjID, out var companion))
        {
            return;
        }

        if (companion.Alive() is null)
        {
            LogManager.LogError("wuHun is null. _objID:" + ObjID);
        }
        else
        {
            companion!.SetSpeed(speed);
        }
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        // The model must still be standing: WaitMountAnimatorDone subtracts this height from the
        // riding one.
        _standingReferenceHeight = ReferenceHeight();
        hitAudioEventExtraSetting.srcTransform = Transform;
    }

    protected override void OnStart()
    {
        base.OnStart();
        if (projectorTF.Alive() is null || otherProjectorTF.Alive() is null)
        {
            LogManager.LogError((projectorTF.Alive() is null ? "projectorTF is null. _transform:" : "otherProjectorTF is null. _transform:") + Name);
            return;
        }

        // The setter of IsVisible acts only on a change, so the first state of the shadows has to
        // be set here.
        ShowShadow(IsVisible);
        if (IsLocal)
        {
            AppFacade.Instance.SendNotification(NotiConst.SHADOW, projectorTF, "SetMasterShadow");
        }
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        // A pending wait for the riding pose would go on calling into a destroyed body.
        TimerUtil.Remove(ref _poseTimer);
    }

    /// <summary>
    /// The body lives on in the pool, so both the wait and the seat must end here, or the next
    /// owner would begin as a rider.
    /// </summary>
    public override void OnDespawned()
    {
        base.OnDespawned();
        TimerUtil.Remove(ref _poseTimer);
        _isSeated = false;
    }

    private RainController? Rain(string whenMissing)
    {
        if (rainController.Alive() is null)
        {
            LogManager.LogError(whenMissing + Name);
        }

        return rainController.Alive();
    }

    private void Show(bool shown)
    {
        var outfit = GetComponent<Outfit>();
        ShowRenderers(outfit?.ClothesRenderers, shown, "clothesRendererCount is 0. _objID:");
        ShowRenderers(outfit?.WeaponRenderers, shown, "weaponRendererCount is 0. _objID:");
        var effects = outfit?.WeaponEffects;
        // With no outfit or no list the count is null, the comparison is false and the loop does
        // not run.
        for (int i = 0; i < effects?.Count; i++)
        {
            if (effects[i].Alive() is { } effect)
            {
                effect.SetActive(shown);
            }
            else
            {
                LogManager.LogAlertDebug($"effectGO is null. i:{i} _transform:{Name}");
            }
        }

        outfit?.Wing?.SetActive(shown);
        outfit?.Dragon?.SetActive(shown);
        MountTF?.Node.SetActive(shown);
        if (ProxyUtil.WuHunProxy is not { } companions)
        {
            return;
        }

        if (companions.GetWuHun(ObjID, out var companion))
        {
            companion.Alive()?.IsVisible = shown;
        }

        // PlayerControl reads this flag as IsAnimated: while it is off, states that wait for a
        // clip end at once and OnFrame does the moving.
        Animator?.Enabled = shown;
        ShowShadow(shown);
    }

    private void ShowRenderers(List<Renderer>? renderers, bool shown, string whenEmpty)
    {
        // Matches an empty list but not null, so a character without an outfit is not logged.
        if (renderers is [])
        {
            LogManager.LogError(whenEmpty + ObjID);
        }

        for (int i = 0; i < renderers?.Count; i++)
        {
            if (renderers[i].Alive() is { } renderer)
            {
                renderer.Enabled = shown;
            }
            else
            {
                LogManager.LogAlertDebug($"renderer is null. i:{i} _transform:{Name}");
            }
        }
    }

    /// <summary>
    /// Hidden, the character has no shadow; shown, anyone but the local player has the simple one.
    /// The local player has the detailed one unless the quality is LOW, and without a quality
    /// manager the shadows stay as they are.
    /// </summary>
    private void ShowShadow(bool shown)
    {
        if (!shown || !IsLocal)
        {
            SetProjectors(detailed: false, simple: shown);
        }
        else if (ManagerUtil.QualityManager is { } quality)
        {
            SetDetailShadow(quality.Quality != (int)GameQuality.LOW);
        }
    }

    private void SetProjectors(bool detailed, bool simple)
    {
        projectorTF.Alive()?.Node.SetActive(detailed);
        otherProjectorTF.Alive()?.Node.SetActive(simple);
    }
}
