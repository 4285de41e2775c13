/*
 * Picks the next state at random from a list of options. In each frame OnFrame filters the options
 * by their flags, the distance to the local player and the state's cooldown, then sends the event
 * of one that passed. The brain found in OnInitialize supplies both the distance limits and the
 * cooldowns.
 */
using Engine.Graphs;

namespace Client.Ai;

/// <summary>One option of <see cref="RandomNextState"/>.</summary>
public sealed class Condition
{
    /// <summary>The state whose cooldown is meant.</summary>
    public Parameter<string> StateName { get; set; } = "";

    /// <summary>Which of the brain's distances the local player must be within, or beyond.</summary>
    public AIDistanceType Distance { get; set; } = AIDistanceType.None;

    public ValueCompareType DistCompareType { get; set; } = ValueCompareType.LessThan;

    public Parameter<bool> CheckStateCD { get; set; } = new();

    /// <summary>Preferred to the options that are not.</summary>
    public Parameter<bool> NextWhenFinishCD { get; set; } = new();

    public GraphEvent TriggerEvent { get; set; }

    /// <summary>It begins inactive.</summary>
    public Parameter<bool> ActiveBaseOnEquip { get; set; } = false;

    public Parameter<bool> Disable { get; set; } = new();

    public bool IsActive { get; set; } = true;
}

/// <summary>Draws one of the options whose conditions hold, all equally likely, in every frame until the state is left.</summary>
public sealed class RandomNextState : AIAction
{
    private const float FarAway = 999999;

    private readonly List<Condition> _candidates = [];
    /// <summary>
    /// A subset of the candidates; both lists are emptied and refilled in each frame.
    /// </summary>
    private readonly List<Condition> _preferred = [];
    private AIBrain? _brain;
    private bool _isSetUp;

    public Condition[] Conditions { get; set; } = [];

    public void LogOptions()
    {
        for (int i = 0; i < _candidates.Count; i++)
        {
            Log.Information($"Candidate {i}   {_candidates[i].StateName.Value}");
        }
    }

    protected override void OnInitialize() => _brain = Owner.GetComponent<AIBrain>();

    protected override void OnEnter()
    {
        // Only the first entry sets IsActive, so a value given to it later survives leaving and
        // re-entering the state.
        if (!_isSetUp)
        {
            Array.ForEach(Conditions, static option => option.IsActive = !option.ActiveBaseOnEquip.Value);
            _isSetUp = true;
        }
    }

    protected override void OnFrame()
    {
        _candidates.Clear();
        _preferred.Clear();
        foreach (var option in Conditions)
        {
            if (option is { IsActive: true, Disable.Value: false } && DistanceFits(option) && !IsCoolingDown(option))
            {
                _candidates.Add(option);
                if (option.NextWhenFinishCD.Value)
                {
                    _preferred.Add(option);
                }
            }
        }

        // One preferred option shuts out the rest: with three candidates of which one is
        // preferred, that one is certain. With no candidate nothing is sent, and the next frame
        // tries again.
        if ((_preferred.Count > 0 ? _preferred : _candidates) is { Count: > 0 } options)
        {
            Send(options[Rng.Range(0, options.Count)].TriggerEvent);
        }
    }

    /// <summary>
    /// Without a brain no option counts as cooling down.
    /// </summary>
    private bool IsCoolingDown(Condition option) => option.CheckStateCD.Value && _brain?.IsInStateCDTime(option.StateName.Value) == true;

    private bool DistanceFits(Condition option)
    {
        if (option.Distance == AIDistanceType.None)
        {
            return true;
        }

        // With no local player the distance is so large that options asking for GreaterThan can
        // still fit.
        float distance = MasterGO is { } master ? CharacterUtil.GetDistanceWithoutRadius(Owner, master, true) : FarAway;
        // With a limit of 5, a distance of 4 gives LessThan and 5 itself gives GreaterThan.
        // Without a brain the comparison with null is false, which also gives GreaterThan.
        return option.DistCompareType == (distance < _brain?.GetDistance(option.Distance) ? ValueCompareType.LessThan : ValueCompareType.GreaterThan);
    }
}
