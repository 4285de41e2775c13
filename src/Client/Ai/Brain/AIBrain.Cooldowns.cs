namespace Client.Ai;

// States cool down in groups. A state that was given no group is in the group "".
public sealed partial class AIBrain
{
    /// <summary>The time since a state was left that never was.</summary>
    private const float NeverLeft = 1e8f;

    private readonly Dictionary<string, string> _groupOfState = [];
    private readonly Dictionary<string, CooldownGroup> _groups = [];
    private readonly List<string> _leftStates = [];

    public void SetStateCDTimeGroup(string stateName, string? groupName) =>
        _groupOfState[stateName] = string.IsNullOrEmpty(groupName) ? stateName : groupName;

    public string GetStateCDTimeGroupName(string stateName) => _groupOfState.GetValueOrDefault(stateName, "");

    public void SetStateCDTime(string stateName, float time) => GroupOf(stateName).Length = time;

    public float GetStateCDTime(string stateName) => GroupOf(stateName).Length;

    public bool IsInStateCDTime(string stateName) => GetStateCDTime(stateName) >= GetExitStatePassTime(stateName);

    public void SetStateCDTimerSwitch(string stateName, bool on) => GroupOf(stateName).Runs = on;

    public bool IsStateCDTimerEnable(string stateName) => GroupOf(stateName).Runs;

    public void ResetExitStatePassTime(string stateName, float resetValue)
    {
        GroupOf(stateName).Passed = resetValue;
        if (!_leftStates.Contains(stateName))
        {
            _leftStates.Add(stateName);
        }
    }

    public float GetExitStatePassTime(string stateName) => GroupOf(stateName).Passed;

    public void AddExitStatePassTime(string stateName, float addValue) => GroupOf(stateName).Passed += addValue;

    /// <summary>A group's clock gains the frame's time once for each of its states that has ever been left.</summary>
    public void UpdateExitStatePassTimes()
    {
        foreach (string state in _leftStates)
        {
            if (GroupOf(state) is { Runs: true } group)
            {
                group.Passed += Time.Delta;
            }
        }
    }

    private CooldownGroup GroupOf(string stateName)
    {
        string name = GetStateCDTimeGroupName(stateName);
        return _groups.GetValueOrDefault(name) ?? (_groups[name] = new CooldownGroup());
    }

    private sealed class CooldownGroup
    {
        public float Length { get; set; }

        public float Passed { get; set; } = NeverLeft;

        public bool Runs { get; set; }
    }
}
