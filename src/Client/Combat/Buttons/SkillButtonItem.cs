/*
 * Ties a button to the skill of its slot. On start it finds its child parts, then turns slotType
 * into a skill ID and a cooldown length, taken from the role's skill list or, for MORPH, from the
 * worn equipment. A StartSkillCD notification is matched against that ID and starts the countdown,
 * so the lookup must have run before. A click goes through EnableSkill and on to MasterCtrl, which
 * is handed the skill type and slot number. OnDestroy undoes the registration, the click handler
 * and the timer.
 */
using Engine.Ui;

namespace Client.Combat;

/// <summary>A button of the HUD that casts the local player's skill of one slot, and shows its cooldown.</summary>
[Exported]
public sealed partial class SkillButtonItem : View
{
    private const string ClickTag = "SkillButtonItemMono.OnClickSkillButton";

    /// <summary>
    /// Used for both registering and removing. A name added here also needs a branch in
    /// OnNotification, or it is logged as invalid.
    /// </summary>
    private static readonly string[] Notifications = ["SceneUnloaded", "StartSkillCD"];

    public SkillSlotType slotType;

    private Button? _button;
    private Image? _mask;
    private Image? _border;
    private Text? _countdown;
    private Node? _readyEffect;
    private Node? _clickEffect;
    private int _skillID;
    private int _cooldownMillis;

    /// <summary>
    /// Keeps the control it found while that is alive, and asks the proxy again once it is gone;
    /// null if there is none.
    /// </summary>
    public MasterControl? MasterCtrl => field = field.Alive() ?? ProxyUtil.MasterProxy?.MasterCtrl.Alive();

    public override void OnNotification(INotification notification)
    {
        if (notification.Name == "StartSkillCD")
        {
            // A body that is not a Skill becomes null here, and StartSkillCD turns it away.
            StartSkillCD(notification.Body as Skill);
        }
        else if (notification.Name != "SceneUnloaded")
        {
            LogManager.LogAlertDebug($"Invalid notification: {notification.Name}", "SkillButtonItemMono.OnNotification");
        }
    }

    /// <summary>Finds the skill of its slot; again after a change of companion.</summary>
    public void IntiSkillData()
    {
        // DODGE and ATTACK fall to the last arm, so their buttons get no skill ID or cooldown, and
        // no error is logged.
        int? skillID = slotType switch
        {
            SkillSlotType.MORPH => MorphSkillID(),
            >= SkillSlotType.SKILL_1 and <= SkillSlotType.SKILL_4 => CombatSkillID(),
            _ => null,
        };
        if (skillID is not { } id)
        {
            return;
        }

        // ID and cooldown are set together, so they belong to the same skill; a failed lookup
        // leaves the earlier pair in place.
        if (MetaDataManager.Instance.GetSkillMetaData(id) is { } skill)
        {
            (_skillID, _cooldownMillis) = (id, skill.CD);
        }
        else
        {
            LogManager.LogError("skillMetaData is null. skillID:" + id);
        }
    }

    public void OnClickSkillButton()
    {
        if (!EnableSkill(checkState: true, checkSkill: true, checkAutoPlayer: false) || MasterCtrl is not { } control)
        {
            LogManager.LogDebug("Can not cast skill.", ClickTag);
            return;
        }

        switch (slotType)
        {
            // The enum value is itself the slot number passed on: SKILL_1 sends 1 and DODGE sends
            // 5.
            case >= SkillSlotType.SKILL_1 and <= SkillSlotType.DODGE:
                control.ReadyToReleaseSkillByBtn(SkillType.SKILL, (int)slotType);
                break;
            // When the guard refuses, the empty MORPH case below takes over, which keeps a refused
            // morph from being logged as an invalid slot.
            case SkillSlotType.MORPH when ProxyUtil.SkillProxy?.CanReleaseMorphSkill() == true:
                control.ReadyToReleaseSkillByBtn(SkillType.MORPH, 0);
                _clickEffect?.SetActive(!_clickEffect.ActiveSelf);
                break;
            case SkillSlotType.MORPH:
                break;
            case SkillSlotType.ATTACK:
                control.ReadyToReleaseSkillByBtn(SkillType.NORMAL_ATTACK, 0);
                break;
            default:
                LogManager.LogAlertDebug($"Invalid skillSlotType: {slotType}", ClickTag);
                break;
        }
    }

    /// <param name="checkAutoPlayer">Not used.</param>
    public bool EnableSkill(bool checkState, bool checkSkill, bool checkAutoPlayer) =>
        MasterCtrl is { } control && !(checkState && control.IsCurState(PlayerState.SPAWN))
        && (!checkSkill || (ProxyUtil.SkillProxy is { IsDoingCombatSkill: false, IsDoingMorphSkill: false, IsInAiAttack: false }
            && !control.IsNextState(PlayerState.COMBAT_SKILL) && !control.IsNextState(PlayerState.MORPH_SKILL)));

    protected override void OnCreate() => RegisterNotification(this, Notifications);

    protected override void OnStart()
    {
        // Must come first: it finds _border and ends by hiding the dial, while the lookup for a
        // MORPH slot shows that border again.
        InitComponent();
        IntiSkillData();
    }

    protected override void OnDestroy()
    {
        RemoveNotification(this, Notifications);
        _button?.Clicked.Clear();
        // Without this the timer could go on calling UpdateSkillCD on a destroyed button.
        TimerUtil.Remove(ref _timer);
    }

    private static MasterProxy? Master() => Require.Found(ProxyUtil.MasterProxy, "masterProxy is null.");

    private void InitComponent()
    {
        _button = Require.Found(GetComponent<Button>(), "_skillBtn is null. " + Name);
        _button?.Clicked.Add(OnClickSkillButton);
        // The chain stops at the first child that lacks its component, which leaves the later
        // parts and both effects null. Code that uses these fields must therefore allow for null.
        if (_button is not null && FindPart("Mask", "_maskImg is null. maskTF:", out _mask)
            && FindPart("Text", "_cdTimeText is null. cdTimeTextTF:", out _countdown) && FindPart("Bord", "_bordImg is null. bordTF:", out _border))
        {
            (_readyEffect, _clickEffect) = (Node.FindChild("CDEffect"), Node.FindChild("ClickEffect"));
            _clickEffect?.SetActive(false);
        }

        ShowDial(false);
    }

    /// <returns>False for a child without its component; a child that is not there is no fault.</returns>
    private bool FindPart<T>(string childName, string complaint, out T? part) where T : class
    {
        var child = Node.FindChild(childName);
        part = child is null ? null : Require.Found(child.GetComponent<T>(), complaint + childName);
        return child is null || part is not null;
    }

    private int? MorphSkillID()
    {
        // Shown before the lookup, so a morph button has its border even when no skill is found.
        _border?.Node.SetActive(true);
        return Master() is { } master && Require.Found(master.EquipInfo, "masterEquipInfo is null.") is { } worn ? CompanionItems.MorphSkillOf(worn) : null;
    }

    private int? CombatSkillID()
    {
        // The order matters, as the job in BasicInfo is the key to the role's metadata; a gap at
        // any step ends in null.
        if (Master() is not { } master || Require.Found(master.BasicInfo, "masterBasicInfo is null.") is not { } own
            || Require.Found(MetaDataManager.Instance.GetRoleMetaData(own.Job), "roleMetaData is null. masterJob:" + own.Job) is not { } role)
        {
            return null;
        }

        // Slots count from 1 and the list from 0: SKILL_3 needs at least three entries and reads
        // index 2. A null list fails the comparison too and ends in the error below.
        if (role.skill?.Count >= (int)slotType)
        {
            return role.skill[(int)slotType - 1];
        }

        LogManager.LogError("roleSkill.Count < (int)slotType. slotType:" + slotType);
        return null;
    }
}
