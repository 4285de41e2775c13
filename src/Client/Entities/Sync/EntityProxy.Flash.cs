using System.Diagnostics.CodeAnalysis;
using Engine.Rendering;

namespace Client.Entities;

// The tables of the hit flash, by object id. Whoever sets a body up registers its renderers and their colour.
public sealed partial class EntityProxy
{
    private readonly Dictionary<int, Color> _baseColors = [];
    private readonly Dictionary<int, List<Renderer>> _renderers = [];
    private readonly Dictionary<int, bool> _flashing = [];
    private readonly Dictionary<int, int> _flashTimers = [];

    public void SetEntityOrgColor(int objID, Color color) => _baseColors[objID] = color;

    public Color GetEntityOrgColor(int objID)
    {
        if (_baseColors.TryGetValue(objID, out var color))
        {
            return color;
        }

        LogManager.LogAlertDebug($"'color' is not existed. objID {objID}", "EntityProxy.GetEntityOrgColor");
        return Color.White;
    }

    public void RemoveEntityOrgColor(int objID)
    {
        if (!_baseColors.Remove(objID))
        {
            LogManager.LogAlertDebug($"'color' is not existed. objID {objID}", "EntityProxy.RemoveEntityOrgColor");
        }
    }

    public void ClearEntityOrgColor() => _baseColors.Clear();

    public void SetEntityRendererList(int objID, List<Renderer> renderers) => _renderers[objID] = renderers;

    public bool GetEntityRendererList(int objID, [NotNullWhen(true)] out List<Renderer>? renderers) => _renderers.TryGetValue(objID, out renderers);

    public bool HasEntityRendererList(int objID) => _renderers.ContainsKey(objID);

    /// <summary>They get their base colour back first: the body may be flashing, and will be used again.</summary>
    public void RemoveEntityRendererList(int objID)
    {
        if (_renderers.Remove(objID, out var renderers))
        {
            Paint(renderers, GetEntityOrgColor(objID), objID, "renderer is null. i:{0} objID:{1}");
        }
        else
        {
            LogManager.LogAlertDebug($"RemoveEntityRendererList faield. 'renderers' is not existed. objID {objID}", "EntityProxy.RemoveEntityRendererList");
        }
    }

    public void ClearEntityRendererList() => _renderers.Clear();

    public void SetEntityDamagedState(int objID, bool damaged) => _flashing[objID] = damaged;

    public bool GetEntityDamagedState(int objID) => _flashing.GetValueOrDefault(objID);

    public void RemoveEntityDamagedState(int objID)
    {
        if (!_flashing.Remove(objID))
        {
            LogManager.LogAlertDebug($"RemoveEntityDamagedState failed. 'damaged state' is not existed. objID {objID}");
        }
    }

    public void ClearEntityDamagedState() => _flashing.Clear();

    public void SetEntityDamagedTimer(int objID, int timerIndex) => _flashTimers[objID] = timerIndex;

    public int GetEntityDamagedTimer(int objID) => _flashTimers.GetValueOrDefault(objID, TimerManager.NoTimer);

    public void RemoveEntityDamagedTimer(int objID)
    {
        if (!_flashTimers.TryGetValue(objID, out int timer))
        {
            LogManager.LogAlertDebug($"'damaged timer' is not existed. objID {objID}", "EntityProxy.RemoveEntityDamagedTimer");
        }
        else if (timer == TimerManager.NoTimer)
        {
            LogManager.LogError("timer is -1. objID:" + objID);
        }
        else
        {
            TimerUtil.Remove(ref timer);
            _flashTimers.Remove(objID);
        }
    }

    /// <summary>The timers run on, and find nothing to do.</summary>
    public void ClearEntityDamagedTimer() => _flashTimers.Clear();

    public void RemoveEntityDamagedData(int objID)
    {
        RemoveEntityRendererList(objID);
        RemoveEntityOrgColor(objID);
        RemoveEntityDamagedState(objID);
    }

    public void ClearEntityDamagedData()
    {
        // A body that went back to its pool in mid-flash would hand the red on as its next user's base colour.
        foreach (int objID in _renderers.Keys.Where(GetEntityDamagedState).ToList())
        {
            RemoveEntityRendererList(objID);
        }

        ClearEntityOrgColor();
        ClearEntityRendererList();
        ClearEntityDamagedState();
        ClearEntityDamagedTimer();
    }

    public override void OnClear() => ClearEntityDamagedData();

    /// <param name="missing">The alert for a renderer that is gone, with holes for its index and the object id.</param>
    internal static void Paint(List<Renderer> renderers, Color color, int objID, string missing)
    {
        for (int i = 0; i < renderers.Count; i++)
        {
            if (renderers[i].Alive() is { } renderer)
            {
                foreach (var material in renderer.Materials)
                {
                    material.Color = color;
                }
            }
            else
            {
                LogManager.LogAlertDebug(string.Format(missing, i, objID));
            }
        }
    }
}
