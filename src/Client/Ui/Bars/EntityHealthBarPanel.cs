/*
 * Receives the notifications about health bars and routes them through Handlers to its methods.
 * OnCreate registers for the names and OnStart loads the bar's template; AddHealthBar then spawns
 * a bar, gives it its character and enters it in _healthBarDict under the character's ObjID, where
 * later changes find it. A bar that despawns sends "RemoveHealthBar" to have its entry dropped,
 * and an unloaded scene clears everything at once. The panel also checks each frame for a change
 * of language, and late in the frame it tells the bars about the hero's fight and target and has
 * PlateStack part the plates.
 */
using Engine.Content;

namespace Client.Ui;

/// <summary>The layer of the bars over characters' heads. It hands out bars and passes changes on; each bar follows by itself.</summary>
public sealed partial class EntityHealthBarPanel : View
{
    /// <summary>
    /// The keys are also the names that OnCreate registers and OnDestroy withdraws, so a new entry
    /// needs no second list. The table is static, hence the panel as a parameter.
    /// </summary>
    private static readonly Dictionary<string, Action<EntityHealthBarPanel, object?>> Handlers = new()
    {
        ["AddHealthBar"] = (panel, body) => panel.AddHealthBar(body),
        ["RemoveHealthBar"] = (panel, body) => panel.RemoveHealthBar(body),
        ["UpdateHealthBarNameColor"] = (panel, body) => panel.UpdateHealthBarNameColor(body),
        ["UpdateEscortName"] = (panel, body) => panel.UpdateEscortName(body),
        ["EnableHealthBar"] = (panel, body) => panel.EnableHealthBar(body),
        ["AddBuff"] = (panel, body) => panel.AddBuff(body),
        ["DeleteBuff"] = (panel, body) => panel.DeleteBuff(body),
        ["UpdateTitle"] = (panel, body) => panel.UpdateTitle(body),
        ["UpdateRedName"] = (panel, body) => panel.UpdateName(body),
        ["UpdatePkLevelImage"] = (panel, body) => panel.UpdatePkLevelImage(body),
        ["UpdatePkFactionFlag"] = (panel, body) => panel.UpdatePkFactionFlag(body),
        ["SceneUnloaded"] = (panel, _) => panel.ClearAllChildren(),
        ["UpdateNpcQuestStatus"] = (panel, body) => panel.UpdateNpcStatusImage(body),
        ["UpdatePlayerFactionName"] = (panel, body) => panel.UpdatePlayerFactionName(body),
        ["MasterIsMoving"] = (panel, body) => panel.MasterIsMoving(body),
        ["OtherEntityIsMoving"] = (panel, body) => panel.OtherEntityIsMoving(body),
        ["OtherEntityIsStopped"] = (panel, body) => panel.OtherEntityIsStopped(body),
    };

    /// <summary>
    /// A bar that is missing here still follows its character, but no update, movement or
    /// arrangement from this panel reaches it.
    /// </summary>
    private readonly Dictionary<int, EntityHealthBar> _healthBarDict = [];
    private readonly PlateStack _plates = new();
    private Template? _healthBarPrefab;
    private string _language = AppConst.CurLanguage;

    public override void OnNotification(INotification notification)
    {
        if (Handlers.TryGetValue(notification.Name, out var handle))
        {
            handle(this, notification.Body);
        }
        else
        {
            LogManager.LogAlertDebug("Invalid notification: " + notification.Name, "EntityHealthBarPanel.OnNotification");
        }
    }

    public void AddHealthBar(object? param)
    {
        if (param is not HealthBarInfo info)
        {
            LogManager.LogError("param is not HealthBarInfo");
            return;
        }

        if (ObjectPoolUtil.Spawn(_healthBarPrefab, Vector3.Zero, Quaternion.Identity, EntityHealthBar.Pool) is not { } barGO)
        {
            return;
        }

        barGO.Transform.SetParent(Transform, keepWorldPose: false);

        // A cutscene hides the panel by its layer.
        barGO.SetLayerInChildren(Node.Layer);
        // Despawn leaves a pooled bar at scale one, so the template's own scale has to be put
        // back.
        barGO.Transform.LocalScale = _healthBarPrefab!.Root.Transform.LocalScale;
        if (!Require.That(barGO.GetComponent<EntityHealthBar>(), "healthBar is null. barGO:" + barGO.Name, out var bar))
        {
            return;
        }

        bar.SetFollowTarget(info);
        // With a dead entity the bar stays unregistered. If its kind is one that Follow handles,
        // it finds no target there and despawns itself.
        if (info.entity.Alive() is not { } target)
        {
            LogManager.LogError("target is null. ");
            return;
        }

        // A character that went and came back within one frame: its old bar has not noticed yet.
        if (_healthBarDict.GetValueOrDefault(target.ObjID).Alive() is { IsStale: true } stale)
        {
            // Despawn sends "RemoveHealthBar" for this id, and that drops the old entry, so it has
            // to come before the TryAdd.
            stale.Despawn();
        }

        bar.IsRegistered = _healthBarDict.TryAdd(target.ObjID, bar);
        if (!bar.IsRegistered)
        {
            LogManager.LogAlertDebug($"The healthBar is already existed. targetObjID:{target.ObjID}");
        }
    }

    /// <summary>
    /// Drops the entry and no more; a bar that sends this from its Despawn goes back to the pool by
    /// itself.
    /// </summary>
    public void RemoveHealthBar(object? param)
    {
        if (param is not int objID)
        {
            LogManager.LogError("param is not int.");
        }
        else if (!_healthBarDict.Remove(objID))
        {
            LogManager.LogAlertDebug($"The healthBar is not existed. targetObjID:{objID}");
        }
    }

    public void EnableHealthBar(object? param)
    {
        if (param is not bool enable)
        {
            LogManager.LogError("param is not bool.");
            return;
        }

        // Hidden by scale, so the bars stay active and registered and go on taking updates.
        Transform.LocalScale = enable ? Vector3.One : Vector3.Zero;
        if (enable)
        {
            Transform.LocalPosition = Vector3.Zero;
        }
    }

    /// <summary>Also the bars that are parked here for their pool, which has ended with the scene.</summary>
    public void ClearAllChildren()
    {
        _healthBarDict.Clear();
        // From the last to the first, so that a child that leaves the list shifts none still to
        // come.
        for (int i = Transform.Children.Length - 1; i >= 0; i--)
        {
            var child = Transform.Children[i].Node;
            // The bar's OnDestroy only ends its timer, so the title's reference has to be given
            // back before the node goes.
            child.GetComponent<EntityHealthBar>()?.Abandon();
            child.Destroy();
        }
    }

    public void MasterIsMoving(object? param)
    {
        if (param is not bool isMoving)
        {
            LogManager.LogError("MasterIsMoving failed. param is not bool.");
            return;
        }

        // The hero's movement takes the camera along and so shifts the bars of other characters
        // too, not just one.
        foreach (var (objID, bar) in _healthBarDict)
        {
            if (bar.IsAlive())
            {
                bar.MasterIsMoving = isMoving;
            }
            else
            {
                LogManager.LogAlertDebug($"MasterIsMoving exception. entityHealthBar is null. targetObjID:{objID}");
            }
        }
    }

    public void OtherEntityIsMoving(object? param) => PassOnMovement(
        param, true, "OtherEntityIsMovingfailed. param is not int.", "OtherEntityIsMoving exception. entityHealthBar is null. targetObjID:");

    public void OtherEntityIsStopped(object? param) => PassOnMovement(
        param, false, "param is not int.", "OtherEntityIsStopped exception. entityHealthBar is null. targetObjID:");

    protected override void OnCreate()
    {
        base.OnCreate();
        RegisterNotification(this, [.. Handlers.Keys]);
    }

    protected override void OnStart()
    {
        // Until this callback has run, the field is null and AddHealthBar has no template to spawn
        // from.
        ResUtil.LoadPrefab("UI", "EntityHealthBar", "EntityHealthBar", asset => _healthBarPrefab = asset as Template);
        ResUtil.LoadPrefab("UI", "MainCourses", BuffConst.BUFF_ICON, asset =>
        {
            if (Require.That(asset as Template, "buffIconPrefab is null.", out var template))
            {
                ProxyUtil.BuffProxy?.BuffIconTemplate = template;
            }
        });
    }

    protected override void OnFrame()
    {
        if (_language == AppConst.CurLanguage)
        {
            return;
        }

        // Stored anew here, so the bars are translated once per change and not every frame.
        _language = AppConst.CurLanguage;
        foreach (var bar in _healthBarDict.Values)
        {
            bar.Alive()?.Translate();
        }
    }

    protected override void OnLateFrame()
    {
        var (isFighting, target) = (HeroView.IsFighting, HeroView.Target);
        foreach (var (_, bar) in _healthBarDict)
        {
            bar.Alive()?.Heed(isFighting, target);
        }

        _plates.Arrange(_healthBarDict);
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        _healthBarDict.Clear();
        RemoveNotification(this, [.. Handlers.Keys]);
    }

    /// <summary>
    /// Walks the whole dictionary instead of looking movedID up, so bars that are no longer alive
    /// are reported as well.
    /// </summary>
    private void PassOnMovement(object? param, bool isMoving, string wrongBody, string deadBar)
    {
        if (param is not int movedID)
        {
            LogManager.LogError(wrongBody);
            return;
        }

        foreach (var (objID, bar) in _healthBarDict)
        {
            if (!bar.IsAlive())
            {
                LogManager.LogAlertDebug($"{deadBar}{objID}");
            }
            else if (objID == movedID)
            {
                // A stop also raises the bar's _firstUpdate, which lets it take its place once
                // more before it rests.
                bar.OtherEntityIsMoving = isMoving;
            }
        }
    }
}
