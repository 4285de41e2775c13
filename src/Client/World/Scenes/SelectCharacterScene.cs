/*
 * Prepares the stage for choosing a character. SceneLoaded finds the stage's nodes and camera,
 * resets the game unless the player comes from login or from no scene, and calls LoadCharacters.
 * That requests one prefab per class, and each answer ends in LoadCharacterPrefabDone, which
 * stands the model hidden under the container and notes the class in _arrived. Once every class in
 * Places has answered, the scripts' screen opens and the loading panel closes. Dispose raises a
 * flag that makes later answers do nothing.
 */
using Engine.Content;
using Engine.Rendering;

namespace Client.World;

/// <summary>Puts a hidden model of each class on the stage and then opens the scripts' screen, which shows one at a time.</summary>
[Exported]
public sealed class SelectCharacterScene : BasicScene
{
    /// <summary>
    /// The keys also decide which classes are loaded and awaited. A class added here needs a
    /// StringValue on its PlayerJob, since the prefab is requested by that word plus "Demo".
    /// </summary>
    private static readonly Dictionary<PlayerJob, (Vector3 Position, float Scale)> Places = new()
    {
        [PlayerJob.YU_LONG] = (new(-22.8f, 25, 3.48f), 1.82f),
        [PlayerJob.FENG_YU] = (new(-22.8f, 25.07f, 3.48f), 1.6f),
        [PlayerJob.HU_SHA] = (new(-22.8f, 25, 3.48f), 1.4f),
        [PlayerJob.XUAN_LING] = (new(-22.8f, 25, 3.48f), 1.5f),
    };

    private readonly Dictionary<string, Node> _characters = [];
    /// <summary>
    /// A set, so that a second answer for the same class is not counted twice.
    /// </summary>
    private readonly HashSet<PlayerJob> _arrived = [];
    private Node? _selectContainer;
    private bool _disposed;

    public override SceneType SceneType => SceneType.SELECT_CHARACTER;

    public Camera? MainCamera { get; private set; }

    /// <summary>A class' model by its template's name, such as "YuLongDemo".</summary>
    public Node? GetCharacterGO(string name) => _characters.GetValueOrDefault(name).Alive();

    /// <summary>Creation has no models of its own: it shows those of <see cref="GetCharacterGO"/>.</summary>
    public Node? GetCreaterGO(string name) => null;

    public override void SceneLoaded()
    {
        if (FindStage() is { } fault)
        {
            LogManager.LogError(fault);
        }
        else if (ManagerUtil.MySceneManager is { } scenes)
        {
            // ChangeScene sets PreScene before the loading starts, so it already names the scene
            // that was left.
            if (scenes.PreScene is not (null or LoginScene))
            {
                ResetGame(revertBody: null);
            }

            AppFacade.Instance.AddManager<InputManager>(ManagerName.INPUT);
            LoadCharacters();
        }
    }

    public void LoadCharacters()
    {
        if (ManagerUtil.ResourceManager is not { } resources || ManagerUtil.MySceneManager is not { } scenes)
        {
            return;
        }

        // Starts a new round: each class must answer again before the screen opens.
        _arrived.Clear();
        foreach (var job in Places.Keys)
        {
            string name = CommonFunc.GetStringValue(job)!;
            // The lambda captures this iteration's job, so an answer finds its class whatever the
            // order of arrival. The cast to int matches the type test on param in
            // LoadCharacterPrefabDone.
            var arrival = LoadTimeout.Around<Asset>(scenes, name + "Demo", asset => LoadCharacterPrefabDone(asset, (int)job));
            resources.LoadPrefab(ResConst.CHARACTER_CATEGORY, name, name + "Demo", arrival);
        }
    }

    /// <summary>A model that is missing counts as arrived: the screen opens without it.</summary>
    public void LoadCharacterPrefabDone(object? obj, object? param)
    {
        if (_disposed)
        {
            return;
        }

        if (obj is Template template && param is int job)
        {
            Stand(template, (PlayerJob)job);
        }
        else
        {
            LogManager.LogError("prefab is null.");
        }

        // Add returns false for a class that has answered before, so a repeated answer cannot open
        // the screen again. With three of the four classes in, the superset test fails; the fourth
        // passes it.
        if (param is int answered && _arrived.Add((PlayerJob)answered) && _arrived.IsSupersetOf(Places.Keys))
        {
            FinishToChangeScene();
        }
    }

    /// <summary>It hides the base's step on purpose: the screen opens with the last model, not with the end of the change.</summary>
    public new void FinishToChangeScene()
    {
        AppFacade.Instance.SendNotificationToLua("PushSelectCharacter");
        PopLoadingPanel();
    }

    public override void Dispose()
    {
        _disposed = true;
        var facade = AppFacade.Instance;
        facade.SendNotificationToLua("SceneDispose");
        facade.RemoveManager(ManagerName.INPUT);
        facade.SendNotification(NotiConst.WU_HUN, null, "ClearWuHun");
        facade.SendNotification(NotiConst.AVATAR, null, "ClearAvatar");
    }

    // Returns what is missing, if anything.
    private string? FindStage()
    {
        var stage = Node.Find("ModelContainer");
        var cameraNode = stage?.FindChild("CharacterCamera");
        _selectContainer = stage?.FindChild("SelectCharacterContainer");
        MainCamera = cameraNode?.GetComponent<Camera>();
        // Tested from parent to child, so the first missing piece is reported and the later
        // messages can read the names of nodes known to exist.
        return stage is null ? "modelContainer is null."
            : _selectContainer is null ? "_selectCharacterContainerTF is null."
            : stage.FindChild("CreateCharacterContainer") is null ? "_createCharacterContainerTF is null."
            : cameraNode is null ? "characterCameraTF is null. modelContainer:" + stage.Name
            : MainCamera is null ? "camera is null. characterCameraTF:" + cameraNode.Name
            : null;
    }

    private void Stand(Template template, PlayerJob job)
    {
        var model = template.Instantiate();
        model.SetActive(false);
        // The name becomes the key in _characters, so GetCharacterGO finds the model by its
        // template's name.
        model.Name = template.Name;
        model.Transform.SetParent(_selectContainer.Alive()?.Transform);
        // Local values are relative to the parent, so they are set after SetParent.
        model.Transform.LocalPosition = Places[job].Position;
        model.Transform.LocalScale = new Vector3(Places[job].Scale);
        _characters[model.Name] = model;
    }
}
