/*
 * Collects a scene's wanted resources on construction, requests them all at once, and then gives
 * the results to the scene one per frame. MySceneManager drives it in that order, Request before
 * OnInstantiateRes, and polls Arrived against Count and Instantiated against Arrived to know when
 * each phase is over. Each request must therefore end in a result, even an empty one.
 */
using Engine.Graphs;
using Engine.Rendering;

namespace Client.World;

/// <summary>Loads what a scene asks for, and then hands it over piece by piece.</summary>
internal sealed class ScenePreloader
{
    private readonly Component _clock;
    private readonly BasicScene _scene;
    private readonly List<ResID> _wanted = [];
    /// <summary>
    /// In order of arrival, which need not be the order of _wanted. A failed load is kept with a
    /// null asset and counts as arrived.
    /// </summary>
    private readonly List<Res> _results = [];

    public ScenePreloader(Component clock, BasicScene scene, SceneData? sceneData)
    {
        (_clock, _scene) = (clock, scene);
        scene.GetPreloadRes(_wanted, sceneData);
    }

    public int Count => _wanted.Count;

    public int Arrived => _results.Count;

    public int Instantiated { get; private set; }

    public void Request(ResourceManager resources) => _wanted.ForEach(id => Request(resources, id));

    public IEnumerator<Wait> OnInstantiateRes()
    {
        while (Instantiated < _results.Count)
        {
            Guard.Run(_scene, _results[Instantiated], _scene.InstantiateRes);
            // Raised only after the hand-over, so WaitToInstantiateRes cannot finish while the
            // last result is still being handled.
            Instantiated++;
            yield return Wait.NextFrame;
        }
    }

    private void Request(ResourceManager resources, ResID id)
    {
        switch (id.Pattern, id.Category)
        {
            case (ResConst.PREFAB_PATTERN, _):
                resources.LoadPrefab(id.Category, id.Group, id.Name, ObjectArrival(id));
                break;
            case (ResConst.PNG_PATTERN, _):
                resources.LoadAtlas(id.Category, id.Group, id.Name, AtlasArrival(id));
                break;
            case (ResConst.ASSET_PATTERN, ResConst.FSM_TEMPLATE_CATEGORY):
                resources.LoadObject<Graph>(id.Category, id.Group, id.Name, ResConst.ASSET_EXT, ObjectArrival(id));
                break;
            case (ResConst.ASSET_PATTERN, ResConst.MESH_TREE_CATEGORY):
                resources.LoadObject<Asset>(id.Category, id.Group, id.Name, ResConst.ASSET_EXT, ObjectArrival(id));
                break;
            // Must stay below the two cases with a category, which it would otherwise cover.
            // Nothing is loaded for it, but the empty result lets Arrived reach Count.
            case (ResConst.ASSET_PATTERN, _):
                _results.Add(new Res(id, null));
                break;
            default:
                LogManager.LogError("invalid res pattern: " + id.Pattern);
                _results.Add(new Res(id, null));
                break;
        }
    }

    private Action<Asset?> ObjectArrival(ResID id) => LoadTimeout.Around<Asset>(_clock, $"{id}", asset => _results.Add(new Res(id, asset)));

    private Action<Sprite[]?> AtlasArrival(ResID id) => LoadTimeout.Around<Sprite[]>(_clock, $"{id}", sprites =>
    {
        // Null sprites stay null in the result, so a failed atlas differs from one that came back
        // empty.
        _results.Add(new Res(id, null, sprites is null ? null : [.. sprites]));
        LogManager.LogDebug($"Finish to load res. Category:{id.Category}; Group:{id.Group}; Name:{id.Name}.");
    });
}
