/*
 * Keeps the loaded body templates by class, and for a class that is still loading the list of
 * callbacks to be given its template. A list is added when a load begins and removed when it is
 * over, so a key in _parkedCreations marks a load under way. Adding twice or removing what is
 * absent changes nothing and is reported through Require.Done.
 */
using System.Diagnostics.CodeAnalysis;
using Engine.Content;

namespace Client.Players;

// One body template a class, and the creations that wait while it loads.
public sealed partial class PlayerProxy
{
    /// <summary>
    /// A stored value may be null: the class then counts as contained, though GetPlayerPrefab(int)
    /// answers as if it were unknown.
    /// </summary>
    private readonly Dictionary<int, Template?> _bodies = [];
    private readonly Dictionary<int, List<Action<Template?>>> _parkedCreations = [];

    /// <summary>By class. A scene's end cancels them, with those who wait for them.</summary>
    internal LatestLoads<int> BodyLoads { get; } = new();

    public Template? GetPlayerPrefab(int playerJob) => _bodies.GetValueOrDefault(playerJob);

    public bool GetPlayerPrefab(int playerJob, out Template? playerPrefab) => _bodies.TryGetValue(playerJob, out playerPrefab);

    public bool ContainsPlayerPrefab(int playerJob) => _bodies.ContainsKey(playerJob);

    public void AddPlayerPrefab(int playerJob, Template? playerPrefab) =>
        Require.Done(_bodies.TryAdd(playerJob, playerPrefab), "'player prefab' is already existed. playerJob ", playerJob);

    public void RemovePlayerPrefab(int playerJob) => Require.Done(_bodies.Remove(playerJob), "'player prefab' is not existed. playerJob ", playerJob);

    public void ClearPlayerPrefab() => _bodies.Clear();

    public void ClearPlayerPrefabButMaster()
    {
        if (ProxyUtil.MasterProxy?.BasicInfo is { } master)
        {
            // The keys are copied first because RemovePlayerPrefab changes the dictionary. With
            // classes 1, 2 and 3 loaded and a master of class 2, 1 and 3 go. Without a master
            // nothing is removed.
            _bodies.Keys.Where(job => job != master.Job).ToList().ForEach(RemovePlayerPrefab);
        }
    }

    /// <summary>
    /// Hands out the stored list itself, so a callback appended to it is parked too.
    /// </summary>
    public bool GetPlayerPrefabLoadingCallBacks(int job, [NotNullWhen(true)] out List<Action<Template?>>? callBacks) => _parkedCreations.TryGetValue(job, out callBacks);

    public void AddPlayerPrefabLoadingCallBacks(int job, List<Action<Template?>> callBacks) =>
        Require.Done(_parkedCreations.TryAdd(job, callBacks), "AddPlayerPrefabLoadingCallBacks failed. The prefab is loading now. job:", job);

    public void RemovePlayerPrefabLoadingCallBacks(int job) =>
        Require.Done(_parkedCreations.Remove(job), "RemovePlayerPrefabLoadingCallBacks failed. The prefab is not loading now. job:", job);
}
