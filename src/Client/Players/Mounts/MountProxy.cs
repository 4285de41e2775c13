/*
 * Holds what riding needs from one notification to the next: mount templates and shaders, both
 * keyed by mount name, an effect template, and the handle of one repeating timer. Callers fill and
 * empty the caches; nothing here loads or creates an asset. OnClear drops all of it and stops the
 * timer too, so that no tick goes on after the cached data is gone.
 */
using Engine.Content;
using Engine.Rendering;

namespace Client.Players;

/// <summary>Keeps the mounts' templates, and the shaders that the local player's mounts had before they were swapped.</summary>
public sealed class MountProxy() : BaseProxy(NAME)
{
    public new const string NAME = "MountProxy";

    private readonly Dictionary<string, Template> _templates = [];
    private readonly Dictionary<string, Shader> _shaders = [];
    private int _rideWait = TimerManager.NoTimer;

    public Template? MountEffectPrefab { get; set; }

    public void AddMountPrefab(string mountName, Template template)
    {
        // The first template under a name stays; a second is reported and dropped, so a
        // replacement needs RemoveMountPrefab first.
        if (!_templates.TryAdd(mountName, template))
        {
            LogManager.LogAlertDebug($"The mount prefab is already existed. mountName:{mountName}");
        }
    }

    public bool ContainsMountPrefab(string mountName) => _templates.ContainsKey(mountName);

    public Template? GetMountPrefab(string mountName) => _templates.GetValueOrDefault(mountName);

    public void RemoveMountPrefab(string mountName) =>
        Require.Done(_templates.Remove(mountName), "The mount prefab is not existed. mountName:", mountName);

    public void ClearAllMountPrefab() => _templates.Clear();

    public void AddMountShader(string mountName, Shader shader) =>
        Require.Done(_shaders.TryAdd(mountName, shader), "The mount shader is already existed. mountName:", mountName);

    public bool ContainsMountShader(string mountName) => _shaders.ContainsKey(mountName);

    public Shader? GetMountShader(string mountName) => _shaders.GetValueOrDefault(mountName);

    public void RemoveMountShader(string mountName) =>
        Require.Done(_shaders.Remove(mountName), "The mount shader is not existed. mountName:", mountName);

    public override void OnClear()
    {
        _templates.Clear();
        _shaders.Clear();
        MountEffectPrefab = null;
        EndRideWait();
    }

    /// <summary>The local player's one pending wish to ride. It is kept here because a command does not outlive its notification.</summary>
    internal void BeginRideWait(float interval, TimerEvent.TimerEventDelegete tick)
    {
        // The field has room for a single handle, so the old timer must be stopped before it is
        // overwritten. Otherwise it would go on ticking with nothing left to stop it by.
        EndRideWait();
        _rideWait = TimerUtil.Every(interval, tick);
    }

    internal void EndRideWait() => TimerUtil.Remove(ref _rideWait);
}
