/*
 * Keeps the local player's skill state in memory for the message handlers and for combat code to
 * share. Levels, buffs and morph templates sit in dictionaries keyed by skill id or name, and hit
 * counting is left to the hit windows. Server messages fill the levels, rage and stamina, and
 * callers set the flags and add the buffs and templates. OnClear empties the dictionaries and hit
 * windows.
 */
using Engine.Content;

namespace Client.Combat;

/// <summary>What the local player's skills amount to: levels, rage, the buffs that change them, and whether one is running.</summary>
public sealed partial class SkillProxy() : BaseProxy(NAME)
{
    public new const string NAME = "SkillProxy";

    /// <summary>Seconds between two looks for hit-count windows that have ended.</summary>
    public const float DAMAGE_TIMER_INTERVAL = 0.1f;

    /// <summary>
    /// Holds only levels that have been set; GetSkillLevel answers 1 for an id that is not here.
    /// </summary>
    private readonly Dictionary<int, int> _levels = [];
    private readonly Dictionary<string, Template> _forms = [];
    /// <summary>
    /// Buff ids by skill, without duplicates. A list stays in place once emptied, so removing from
    /// it again reports a missing buff, not a missing skill.
    /// </summary>
    private readonly Dictionary<int, List<int>> _buffsBySkill = [];
    private readonly HitWindows _hitWindows = new();

    /// <summary>The player whom the local player has locked, or 0.</summary>
    public int SkillTrackTargetObjID { get; set; }

    /// <summary>Rage, from 0 to 1.</summary>
    public float AngryValue { get; set; }

    public float CurStamina { get; private set; }

    public bool IsDoingCombatSkill { get; set; }

    public bool IsDoingMorphSkill { get; set; }

    public bool IsInAiAttack { get; set; }

    /// <summary>
    /// Needs full rage, except in a guide copy, where rage is not looked at. Without a map the
    /// answer is false.
    /// </summary>
    public bool CanReleaseMorphSkill() => ProxyUtil.MapProxy is { } map && (map.IsGuideCopy || AngryValue >= 1);

    /// <summary>Counts a hit, and says whether the skill may still hurt that victim.</summary>
    public bool CanSkillDoDamage(int skillID, int objID) => _hitWindows.Admit(skillID, objID);

    public int GetSkillLevel(int skillID) => _levels.GetValueOrDefault(skillID, 1);

    public void SetSkillLevel(int skillID, int level) => _levels[skillID] = level;

    /// <summary>Paired by place; sub-skills follow their skill.</summary>
    public void UpdateSkillLevel(IReadOnlyList<int> skillIDs, IReadOnlyList<int> skillLevels)
    {
        // Zip stops at the shorter list: ids 10 and 20 with the single level 3 set only skill 10.
        foreach (var (skillID, level) in skillIDs.Zip(skillLevels))
        {
            SetSkillLevel(skillID, level);
            // Skills without metadata or sub-skills just get their own level. As pairs are handled
            // in order, a sub-skill listed later with its own level overrides the one it takes
            // here.
            MetaDataManager.Instance.GetSkillMetaData(skillID)?.subskillIDS?.ForEach(subskill => SetSkillLevel(subskill, level));
        }
    }

    public void AddMorphPrefab(string name, Template template)
    {
        // Asks through GetMorphPrefab and not the dictionary, so a name whose template no longer
        // passes Alive counts as free and is overwritten.
        if (GetMorphPrefab(name, out _))
        {
            LogManager.LogAlertDebug($"The morph prefab is already existed. prefabName:{name}");
        }
        else
        {
            _forms[name] = template;
        }
    }

    public bool GetMorphPrefab(string name, out Template? template) => (template = _forms.GetValueOrDefault(name).Alive()) is not null;

    public void RemoveMorphPrefab(string name)
    {
        if (!_forms.Remove(name))
        {
            LogManager.LogError($"MorphPrefab({name}) is not existed.");
        }
    }

    public void ClearMorphPrefab() => _forms.Clear();

    public void AddSkillEffectBuff(int skillID, int buffID)
    {
        if (!_buffsBySkill.TryGetValue(skillID, out var buffs))
        {
            _buffsBySkill[skillID] = [buffID];
        }
        else if (!buffs.Contains(buffID))
        {
            buffs.Add(buffID);
        }
    }

    public void RemoveSkillEffectBuff(int skillID, int buffID)
    {
        if (!_buffsBySkill.TryGetValue(skillID, out var buffs))
        {
            LogManager.LogError($"skill({skillID}) is not existed in skillEffectBuffDict.");
        }
        else if (!buffs.Remove(buffID))
        {
            LogManager.LogError($"buffID({buffID}) is not existed for skill({skillID}).");
        }
    }

    /// <summary>
    /// Hands out the stored list itself, or null if the skill never had a buff. Adding or removing
    /// a buff while looping over it would break the loop.
    /// </summary>
    public List<int>? GetSkillEffectBuff(int skillID) => _buffsBySkill.GetValueOrDefault(skillID);

    /// <summary>What the skill's buffs of one effect type add up to.</summary>
    public float SumOfBuffs(int skillID, BuffEffectType effect)
    {
        float sum = 0;
        if (GetSkillEffectBuff(skillID) is { } buffs)
        {
            foreach (int buffID in buffs)
            {
                // Buffs of another type, or without metadata, add 0. Two matching buffs of 10 and
                // 5 and one of another type with 50 give 15.
                sum += MetaDataManager.Instance.GetBuffMetaData(buffID) is { } buff && buff.buffEffectType == (int)effect ? buff.buffEffectParam1 : 0;
            }
        }

        return sum;
    }

    public override void OnClear()
    {
        _hitWindows.Clear();
        _levels.Clear();
        _forms.Clear();
        _buffsBySkill.Clear();
        (SkillTrackTargetObjID, AngryValue, CurStamina, IsDoingCombatSkill, IsDoingMorphSkill) = (0, 0, 0, false, false);
    }
}
