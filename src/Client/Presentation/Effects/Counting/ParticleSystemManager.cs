using Engine.Effects;

namespace Client.Presentation;

/// <summary>How many particle systems a scene can bear. Whoever spawns or keeps effects compares; nothing is enforced here.</summary>
public static class ParticleSystemConst
{
    public const int ACTIVE_COUNT_RECOMMEND = 50;
    public const int ACTIVE_COUNT_AVERAGE = 99;
    public const int TOTAL_COUNT_RECOMMEND = 600;
    public const int TOTAL_COUNT_AVERAGE = 808;

    /// <summary>The number of active systems from which a quality level admits only what matters; null before one is chosen.</summary>
    internal static int? BudgetOf(GameQuality quality) => quality switch
    {
        GameQuality.LOW => ACTIVE_COUNT_RECOMMEND,
        GameQuality.MEDIUM => ACTIVE_COUNT_AVERAGE,
        GameQuality.HIGH => 2 * ACTIVE_COUNT_AVERAGE - ACTIVE_COUNT_RECOMMEND,
        _ => null,
    };
}

public sealed class ParticleSystemState(ParticleEmitter particleSystem)
{
    public int InstanceID { get; } = particleSystem.InstanceId;

    /// <summary>As its monitor last said.</summary>
    public bool Enabled { get; set; }

    public ParticleEmitter ParticleSystem { get; } = particleSystem;
}

/// <summary>Counts the particle systems that the <see cref="ParticleSystemMonitor"/>s announce, and tells the overlay of every change.</summary>
public sealed class ParticleSystemManager : Manager
{
    private readonly Dictionary<int, ParticleSystemState> _particleSystems = [];
    private readonly HashSet<int> _activeParticleSystemIDs = [];
    private readonly HashSet<int> _deactiveParticleSystemIDs = [];
    private readonly int[] _particleSystemCounts = new int[3];
    private readonly Notification _report;

    public ParticleSystemManager() => _report = new("SetParticleSystem", _particleSystemCounts);

    public int TotalParticleSystemCount => _particleSystems.Count;

    public int ActiveParticleSystemCount => _activeParticleSystemIDs.Count;

    /// <summary>It is neither active nor inactive until its monitor says so.</summary>
    public void AddParticleSystem(ParticleSystemState? state)
    {
        if (state is null)
        {
            LogManager.LogError("AddParticleSystem failed. particleSystemState is null.");
        }
        else
        {
            _particleSystems.TryAdd(state.InstanceID, state);
        }
    }

    public void RemoveParticleSystem(int instanceID)
    {
        if (_particleSystems.Remove(instanceID))
        {
            _activeParticleSystemIDs.Remove(instanceID);
            _deactiveParticleSystemIDs.Remove(instanceID);
            Report();
        }
    }

    public void ActiveParticleSystem(ParticleEmitter? particleSystem) => Mark(particleSystem, active: true, nameof(ActiveParticleSystem));

    public void DeactiveParticleSystem(ParticleEmitter? particleSystem) => Mark(particleSystem, active: false, nameof(DeactiveParticleSystem));

    /// <summary>Forgets them all; the effects themselves play on.</summary>
    public void ClearParticleSystem()
    {
        _particleSystems.Clear();
        _activeParticleSystemIDs.Clear();
        _deactiveParticleSystemIDs.Clear();
        Report();
    }

    private static void Alert(string subject, string fault, int id)
    {
        if (AppConst.DEBUG_MODE)
        {
            LogManager.LogAlertDebug($"{subject}{fault} instanceID:{id}");
        }
    }

    private void Mark(ParticleEmitter? particleSystem, bool active, string operation)
    {
        if (!particleSystem.IsAlive())
        {
            LogManager.LogError(operation + " falied. particleSystem is null.");
            return;
        }

        int id = particleSystem.InstanceId;
        if (!_particleSystems.TryGetValue(id, out var state))
        {
            Alert(operation, " failed. particleSystemState is null.", id);
            return;
        }

        state.Enabled = active;
        var (to, from) = active ? (_activeParticleSystemIDs, _deactiveParticleSystemIDs) : (_deactiveParticleSystemIDs, _activeParticleSystemIDs);
        if (to.Add(id))
        {
            from.Remove(id);
            Report();
        }
        else
        {
            Alert("The particleSystem is already ", active ? "active now." : "deactive now.", id);
        }
    }

    // A fight sends hundreds of these a second, so it is always the same notification: receivers copy the numbers.
    private void Report()
    {
        _particleSystemCounts[0] = _activeParticleSystemIDs.Count;
        _particleSystemCounts[1] = _deactiveParticleSystemIDs.Count;
        _particleSystemCounts[2] = _particleSystems.Count;
        Controller.Instance.ExecuteCommand(_report);
    }
}
