/*
 * Gates and tracks the casts of one player. DoSkill refuses while a skill is under way or cooling
 * down, finds the skill by slot or else by id, casts it and starts its cooldown, which OnFrame
 * counts down for the slots. CombatSkill raises and lowers IsDoingCombatSkill as its state begins
 * and ends. Skills must be built before they can be cast; despawning destroys them and empties the
 * slots, so a pooled object needs building again.
 */
using Engine.Pooling;

namespace Client.Combat;

/// <summary>A player's skills by slot: decides whether one may be cast, counts the cooldowns, and reports the local player's casts.</summary>
public sealed partial class SkillInfo : Component, IPoolListener
{
    /// <summary>
    /// Slot number to skill. A component may die while its entry stays, hence the checks with
    /// Alive.
    /// </summary>
    private readonly Dictionary<int, Skill> _slots = [];
    private MorphSkill? _morphSkill;
    private Entity? _entity;

    [Transient]
    public bool IsDoingCombatSkill
    {
        get;
        set
        {
            // Announced before the value is stored, so a receiver that reads the property during
            // the call sees the old one. Setting the same value announces it again.
            Announce("DoCombatSkill", value);
            field = value;
        }
    }

    [Transient]
    public bool IsDoingMorphSkill
    {
        get;
        set
        {
            Announce("DoMorphSkill", value);
            field = value;
        }
    }

    public bool IsDoingSkill => IsDoingCombatSkill || IsDoingMorphSkill;

    public void DoSkill(SkillPreset skillPreset)
    {
        if (IsDoingSkill)
        {
            return;
        }

        // The id is tried only when the slot yields nothing. For a transformation both lookups
        // ignore the number, as there is just one.
        var skill = GetSkillBySlotIndex(skillPreset.SkillType, skillPreset.SlotIndex) ?? GetSkillByID(skillPreset.SkillType, skillPreset.SkillID);
        if (skill is null || (skill.InCDTime() && !skillPreset.IgnoreCD))
        {
            return;
        }

        skill.DoSkill(skillPreset);
        // A row with CD 5000 and cooldown buffs that add up to -0.2 gives (1 - 0.2) * 5 = 4
        // seconds.
        skill.LeftTime = GetSkillCDTime(skill.SkillID);
        // The cooldown above starts for whichever player casts, but just the local player's cast
        // is reported and sends StartSkillCD.
        if (_entity is not null && EntityUtil.IsMaster(_entity.ObjID) && ProxyUtil.SkillProxy is { } skills)
        {
            skills.ReportCast(skill.SkillID, Transform, SkillUtil.Living(_entity.AttackTargetEntity), aimWithoutTarget: Transform.Position);
            AppFacade.Instance.SendNotification("StartSkillCD", skill);
        }
    }

    /// <summary>
    /// A null or destroyed skill makes the comparison null &gt; 0, which is false, so it counts as
    /// not cooling down.
    /// </summary>
    public bool InCDTime(Skill? skill) => skill.Alive()?.LeftTime > 0;

    /// <summary>Seconds, with the buffs that shorten or lengthen it.</summary>
    public float GetSkillCDTime(int skillID) => MetaDataManager.Instance.GetSkillMetaData(skillID) is { } row
        ? (1 + (ProxyUtil.SkillProxy?.SumOfBuffs(skillID, BuffEffectType.SKILL_COOLDOWN) ?? 0)) * (row.CD * 0.001f)
        : 0;

    public void ClearSkillsCDTime()
    {
        foreach (var skill in _slots.Values)
        {
            skill.LeftTime = 0;
        }

        _morphSkill?.LeftTime = 0;
    }

    public Skill? GetCombatSkillBySlotIndex(int slotIndex)
    {
        // A destroyed skill is treated like an empty slot.
        var skill = _slots.GetValueOrDefault(slotIndex).Alive();
        if (skill is null)
        {
            LogManager.LogAlertDebug($"'skill' is null. slotIndex: {slotIndex}", "SkillInfo.GetSkillBySlotIndex ");
        }

        return skill;
    }

    public bool IsCombatSkill(int skillID) => SlotOf(skillID) is not null;

    public Skill? GetCombatSkillByID(int skillID)
    {
        if (SlotOf(skillID) is { } slot)
        {
            return _slots[slot];
        }

        LogManager.LogError("Can not find the combat skill. skillID: " + skillID);
        return null;
    }

    public int GetCombatSkillSlotIndexByID(int skillID)
    {
        if (SlotOf(skillID) is { } slot)
        {
            return slot;
        }

        LogManager.LogAlertDebug($"Can not find the skill. skillID: {skillID}", "SkillInfo.GerCombatSlotIndexByID");
        // InitCombatSkills numbers its slots from 1, so -1 cannot be mistaken for one of them.
        return -1;
    }

    public Skill? GetSkillBySlotIndex(SkillType skillType, int slotIdx)
    {
        switch (skillType)
        {
            case SkillType.SKILL:
                return GetCombatSkillBySlotIndex(slotIdx);
            case SkillType.MORPH:
                return _morphSkill.Alive();
            default:
                LogManager.LogError("invalid skillType:" + skillType);
                return null;
        }
    }

    public Skill? GetSkillByID(SkillType skillType, int skillID)
    {
        switch (skillType)
        {
            case SkillType.SKILL:
                return GetCombatSkillByID(skillID);
            case SkillType.MORPH:
                return _morphSkill.Alive();
            default:
                LogManager.LogAlertDebug($"Invalid skillType: {skillType}", "SkillInfo.GetSkillByID");
                return null;
        }
    }

    void IPoolListener.OnSpawn()
    {
    }

    void IPoolListener.OnDespawn()
    {
        // Destroyed explicitly, since the pooled node lives on and would keep the old components
        // and their listeners.
        _morphSkill.Alive()?.Destroy();
        _morphSkill = null;
        foreach (var skill in _slots.Values)
        {
            skill.Alive()?.Destroy();
        }

        _slots.Clear();
        // The destroyed skills no longer hear the end of their state, so the flags must be lowered
        // here, or DoSkill would go on refusing after the next spawn.
        StopBeingBusy();
    }

    protected override void OnCreate() => _entity = GetComponent<Entity>();

    // The transformation is not counted down: rage, not time, brings it back.
    protected override void OnFrame()
    {
        foreach (var (slot, skill) in _slots)
        {
            if (skill.IsAlive())
            {
                // May dip below 0 for one frame: 0.01 less a frame of 0.03 is -0.02, and the next
                // frame sets 0. InCDTime asks for more than 0, so the skill is ready at once.
                skill.LeftTime = skill.LeftTime > 0 ? skill.LeftTime - Time.Delta : 0;
            }
            else
            {
                LogManager.LogAlertDebug($"UpdateAllSkillCDTime. skill is null. slotToSkillKey:{slot} _transform:{Name}");
            }
        }
    }

    protected override void OnDestroy() => StopBeingBusy();

    private void StopBeingBusy()
    {
        // Checked first because the setter announces even an unchanged value.
        if (IsDoingCombatSkill)
        {
            IsDoingCombatSkill = false;
        }

        if (IsDoingMorphSkill)
        {
            IsDoingMorphSkill = false;
        }
    }

    private void Announce(string type, bool busy)
    {
        // Other players' flags change without a notification, so SkillProxy's flags are not
        // overwritten by theirs.
        if (_entity is not null && EntityUtil.IsMaster(_entity.ObjID))
        {
            AppFacade.Instance.SendNotification(NotiConst.SKILL, busy, type);
        }
    }

    /// <summary>
    /// Searches the slots one by one, as they are keyed by number and not by skill. Null stands for
    /// no match, since any int could be a key.
    /// </summary>
    private int? SlotOf(int skillID)
    {
        foreach (var (slot, skill) in _slots)
        {
            if (skill.SkillID == skillID)
            {
                return slot;
            }
        }

        return null;
    }
}
