/*
 * Decides which impact a hit makes, where it appears and whether it may be seen and heard, then
 * hands it to ImpactFXSystem. Presets are looked up by name at creation. Play first checks the
 * victim's waiting time, lets Choose pick preset and place, writes the preset's two switches from
 * the conditions, and only then plays it. A victim can bring its own preset through
 * ImpactFXInfoOverride.
 */
using Engine.Physics;
using Engine.Pooling;

namespace Client.Combat;

public enum ImpactPositionType
{
    /// <summary>Half-way to the victim, at the height of the weapon.</summary>
    Normal,
    OnTargetBody,
}

/// <summary>Another impact for one kind of damage.</summary>
public sealed class ImpactFXPresetInfo
{
    public string impactPresetName = "";
    public DamageType damageType = DamageType.COMBAT_SKILL;
    public ImpactPositionType positionType;

    [Transient]
    public ImpactPreset? impactPreset;
}

/// <summary>On a victim: its own impact, whatever hits it.</summary>
public sealed class ImpactFXInfoOverride : Component
{
    public string impactPresetName = "";

    /// <summary>
    /// Stays null when the name or the system is not found at creation; Choose then goes on to the
    /// presets of whatever hits.
    /// </summary>
    public ImpactPreset? ImpactPreset { get; private set; }

    protected override void OnCreate() => ImpactPreset = ImpactFXSystem.Instance?.FindImpactPreset(impactPresetName);
}

/// <summary>On something that hits: which impact it makes, and where.</summary>
public sealed class ImpactFXInfo : Component, IPoolListener
{
    /// <summary>The least seconds between two impacts on one victim.</summary>
    private const float Interval = 0.2f;

    public string impactPresetName = "";
    public ImpactPositionType positionType;
    public List<GameCondition> playFxConditions = [];
    public List<GameCondition> playAudioConditions = [];
    public ImpactFXPresetInfo[] extraImpactPreset = [];

    /// <summary>
    /// Holds for each victim the time up to which further impacts are dropped, so hitting one
    /// victim does not silence the impact on another.
    /// </summary>
    private readonly Dictionary<Node, float> _nextImpactTimes = [];
    private ImpactPreset? _preset;

    public void InitPresetSetting()
    {
        var system = ImpactFXSystem.Instance;
        _preset = system?.FindImpactPreset(impactPresetName);
        foreach (var extra in extraImpactPreset)
        {
            extra.impactPreset = system?.FindImpactPreset(extra.impactPresetName);
        }
    }

    /// <param name="isFirstHit">Below medium quality only that one throws sparks.</param>
    public void Play(Transform otherTranform, bool isInSuperArmor, DamageContent? damageContent, bool isFirstHit)
    {
        var victim = otherTranform.Node;
        // A victim not yet listed counts as 0. After an impact at 10.0 the next one needs a time
        // later than 10.2.
        if (Time.Now <= _nextImpactTimes.GetValueOrDefault(victim))
        {
            return;
        }

        var (preset, place) = Choose(victim, damageContent);
        // The preset found by name is one shared object, so its switches may still hold what
        // another hitter wrote. They must be set right before Impact reads them.
        SetUpPresetByConditions(preset);
        if ((GameQuality?)ManagerUtil.QualityManager?.Quality is { } quality)
        {
            // Quality limits the sparks only; the sound is asked for at any quality and for later
            // hits too.
            bool sparks = isFirstHit || quality is GameQuality.MEDIUM or GameQuality.HIGH;
            ImpactFXSystem.Instance?.Impact(preset, PointOn(otherTranform, place), isInSuperArmor, sparks, playImpactSound: true);
            _nextImpactTimes[victim] = Time.Now + Interval;
        }
    }

    public ImpactFXPresetInfo? FindImpactFXPresetInfoByDamageType(DamageType type) => Array.Find(extraImpactPreset, extra => extra.damageType == type);

    public bool CheckConditions(List<GameCondition> conditions, Node? owner)
    {
        // The first failing condition decides; an empty list passes, so impacts without conditions
        // play.
        foreach (var condition in conditions)
        {
            if (!condition.CheckExecuteCondition(owner))
            {
                return false;
            }
        }

        return true;
    }

    public void SetUpPresetByConditions(ImpactPreset? preset)
    {
        // An owner record whose owner is gone gives null, not the root node; the root stands in
        // only where there is no record.
        var owner = GetComponent<OwnerInfo>() is { } record ? record.OwnerGO : Transform.Root.Node;
        preset?.FxEnable = CheckConditions(playFxConditions, owner);
        preset?.AudioEnable = CheckConditions(playAudioConditions, owner);
    }

    /// <summary>
    /// A pooled hitter would otherwise hold back impacts on victims from its previous use.
    /// </summary>
    void IPoolListener.OnSpawn() => _nextImpactTimes.Clear();

    void IPoolListener.OnDespawn()
    {
    }

    protected override void OnCreate() => InitPresetSetting();

    /// <summary>
    /// The victim's own preset wins but keeps the hitter's place. Next comes the extra for the
    /// damage type, with its own place, and NORMAL damage skips that step. An extra whose preset
    /// was not found gives null and does not fall back to the default.
    /// </summary>
    private (ImpactPreset? Preset, ImpactPositionType Place) Choose(Node victim, DamageContent? content) =>
        victim.GetComponent<ImpactFXInfoOverride>()?.ImpactPreset is { } victimsOwn ? (victimsOwn, positionType)
        : content is { damageType: not DamageType.NORMAL } && FindImpactFXPresetInfoByDamageType(content.damageType) is { } extra
            ? (extra.impactPreset, extra.positionType)
        : (_preset, positionType);

    /// <summary>
    /// For Normal, a victim at (0,0,0) and a hitter at (2,1.5,0) give (1,1.5,0). On the body it is
    /// half the capsule's height above the victim's position, or that position itself without a
    /// capsule.
    /// </summary>
    private Vector3 PointOn(Transform victim, ImpactPositionType place) => place switch
    {
        ImpactPositionType.OnTargetBody => victim.Position + Vector3.Up * ((victim.GetComponent<CapsuleCollider>()?.Height ?? 0) / 2),
        ImpactPositionType.Normal => ((victim.Position + Transform.Position) / 2) with { Y = Transform.Position.Y },
        _ => Transform.Position,
    };
}
