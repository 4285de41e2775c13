/*
 * Keeps one character's skill ids, the skills tied to its health, its aim points and its running
 * cooldowns. The Add and Init methods fill the lists, and GetSkillID finds a skill in them by its
 * first animator state. AddSkillCD enters a cooldown and starts one timer shared by them all;
 * CoolDown lowers them at each tick and stops the timer once all have reached zero. Dtor must run
 * when the record is dropped, since it removes that timer.
 */
using System.Globalization;

namespace Client.Entities;

/// <summary>The skills that a character has, the one it casts, where they aim, and their cooldowns.</summary>
public sealed class EntitySkillInfo
{
    /// <summary>
    /// In seconds. Cooldowns fall in steps of about this size, so one may seem to last up to a step
    /// too long.
    /// </summary>
    public const float UPDATE_CD_INTERVAL = 0.1f;

    private readonly List<int> _normalAttackIDs = [];
    private readonly List<SkillCD> _cooldowns = [];
    /// <summary>
    /// NoTimer means that nothing is counting down; AddSkillCD tests for it before it starts a
    /// timer.
    /// </summary>
    private int _cooldownTimer = TimerManager.NoTimer;

    public int CurSkillID { get; set; }

    public List<int> CombatSkillIDs { get; } = [];

    /// <summary>What a monster casts as its health falls, from the highest share to the lowest.</summary>
    public List<ConditionSkill> ConditionSkills { get; } = [];

    public List<AfterSkill> AfterSkills { get; } = [];

    public AfterSkill? CurAfterSkill { get; set; }

    /// <summary>By the hash of a skill's first animator state.</summary>
    public Dictionary<int, Vector3> SkillTargetPositionDict { get; set; } = [];

    public void AddNormalAttack(int attackID) => AddOnce(_normalAttackIDs, attackID, "The 'normal attack' is already existed. attackID: ");

    public bool IsNormalAttack(int skillID) => _normalAttackIDs.Contains(skillID);

    public void AddCombatSkill(int skillID) => AddOnce(CombatSkillIDs, skillID, "The 'skill' is already existed. skillID: ");

    /// <param name="conditionSkillDict">From per cent of health to skill id.</param>
    public void InitConditionSkills(Dictionary<int, int>? conditionSkillDict, int monsterMetaID)
    {
        if (conditionSkillDict is null)
        {
            LogManager.LogError("conditionSkillDict is null. monsterMetaID:" + monsterMetaID);
            return;
        }

        ConditionSkills.AddRange(conditionSkillDict.Select(pair => new ConditionSkill(pair.Key, pair.Value)));
        // Compares b with a to sort downwards: 20, 80, 50 becomes 80, 50, 20.
        ConditionSkills.Sort(static (a, b) => b.HpPercent.CompareTo(a.HpPercent));
    }

    /// <param name="afterSkillStrs">In threes: state name, state time, rate.</param>
    public void InitAfterSkills(List<string>? afterSkillStrs, int monsterMetaID)
    {
        if (afterSkillStrs is null)
        {
            LogManager.LogError("afterSkillStrs is null. monsterMetaID:" + monsterMetaID);
            return;
        }

        AfterSkills.Clear();
        // Seven texts make two groups of three and a rest of one. The rest fails the pattern and
        // is logged, while the good groups are kept.
        foreach (string[] group in afterSkillStrs.Chunk(3))
        {
            if (group is [var stateName, var timeText, var rateText]
                && float.TryParse(timeText, CultureInfo.InvariantCulture, out float stateTime)
                && float.TryParse(rateText, CultureInfo.InvariantCulture, out float rate))
            {
                AfterSkills.Add(new AfterSkill(stateName, stateTime, rate));
            }
            else
            {
                LogManager.LogError($"Invalid afterSkill: {string.Join(',', group)}. monsterMetaID:{monsterMetaID}");
            }
        }
    }

    /// <summary>The skill that begins with that animator state, normal attacks first; 0 for none.</summary>
    public int GetSkillID(string? stateName) => Find(_normalAttackIDs, stateName) is var blow and not 0 ? blow : Find(CombatSkillIDs, stateName);

    /// <summary>Starts the skill's cooldown, or starts it again.</summary>
    public void AddSkillCD(int skillID)
    {
        // A skill without a table row, or with a cooldown of 0, gets no entry.
        if (MetaDataManager.Instance.GetSkillMetaData(skillID) is not { CD: not 0 } row)
        {
            return;
        }

        // The table value is scaled by a thousandth: 1500 becomes 1.5 seconds.
        float seconds = row.CD * 0.001f;
        if (CooldownOf(skillID) is { } running)
        {
            // Finished cooldowns stay in the list at 0 and are used again here, which keeps it to
            // one entry for each skill.
            running.CD = seconds;
        }
        else
        {
            _cooldowns.Add(new SkillCD(skillID, seconds));
        }

        // A second timer would take the passed time off every entry twice.
        if (_cooldownTimer == TimerManager.NoTimer)
        {
            _cooldownTimer = TimerUtil.Every(UPDATE_CD_INTERVAL, CoolDown);
        }
    }

    /// <summary>
    /// Stays true after the cooldown has run out, because the entry remains. Use IsSkillInCD to
    /// learn whether the skill is still blocked.
    /// </summary>
    public bool ContainSkillCD(int skillID) => CooldownOf(skillID) is not null;

    public void ModifySkillCD(int skillID, float cd) => CooldownOf(skillID)?.CD = cd;

    /// <summary>
    /// A skill without an entry compares null with 0, which is false.
    /// </summary>
    public bool IsSkillInCD(int skillID) => CooldownOf(skillID)?.CD > 0;

    /// <summary>
    /// On false the position is just the default vector, so check the result before using it.
    /// </summary>
    public bool GetSkillTarget(int skillAnimatorStateHash, out Vector3 targetPos) =>
        SkillTargetPositionDict.TryGetValue(skillAnimatorStateHash, out targetPos);

    /// <summary>Drops a used condition skill, and with it those of the higher shares that the monster has passed.</summary>
    public void CheckAndRemoveConditionSkill(int skillID)
    {
        if (ConditionSkills.Contains(null!))
        {
            LogManager.LogError("conditionSkill is null. skillID:" + skillID);
        }

        // With 80, 50 and 20 in the list, using the skill at 50 removes 80 and 50 and leaves 20. A
        // skill set at 0 per cent is not removed and can be used again.
        if (ConditionSkills.Find(entry => entry?.SkillID == skillID) is { HpPercent: not 0 } used)
        {
            ConditionSkills.RemoveAll(entry => entry?.HpPercent >= used.HpPercent);
        }
    }

    /// <summary>The model drops the record.</summary>
    public void Dtor()
    {
        _normalAttackIDs.Clear();
        CombatSkillIDs.Clear();
        ConditionSkills.Clear();
        SkillTargetPositionDict.Clear();
        CurSkillID = 0;
        // Without this the timer would go on calling CoolDown on a dropped record.
        TimerUtil.Remove(ref _cooldownTimer);
        _cooldowns.Clear();
    }

    /// <summary>
    /// Returns the first match in the order of adding. Since 0 stands for none, it cannot serve as
    /// a skill id.
    /// </summary>
    private static int Find(List<int> ids, string? stateName)
    {
        foreach (int id in ids)
        {
            if (SkillUtil.GetFirstSkillStateName(id) == stateName)
            {
                return id;
            }
        }

        return 0;
    }

    private static void AddOnce(List<int> ids, int id, string repeated)
    {
        if (ids.Contains(id))
        {
            LogManager.LogError(repeated + id);
        }
        else
        {
            ids.Add(id);
        }
    }

    private SkillCD? CooldownOf(int skillID)
    {
        foreach (var cooldown in _cooldowns)
        {
            if (cooldown.SkillID == skillID)
            {
                return cooldown;
            }
        }

        return null;
    }

    private void CoolDown(object? param, float passedTime)
    {
        bool anyLeft = false;
        foreach (var cooldown in _cooldowns)
        {
            // Stops at zero: 0.05 left and 0.1 passed gives 0, not a negative rest.
            cooldown.CD = MathF.Max(cooldown.CD - passedTime, 0);
            anyLeft |= cooldown.CD > 0;
        }

        // The entries are left in place; the next AddSkillCD starts a new timer.
        if (!anyLeft)
        {
            TimerUtil.Remove(ref _cooldownTimer);
        }
    }
}
