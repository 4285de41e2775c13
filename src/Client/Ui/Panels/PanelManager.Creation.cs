/*
 * Creates panels in two ways that meet in Place, which copies and registers them. Built-in panels
 * are loaded and placed inside the call. Bundle panels go through ResUtil, and LoadPanelPrefabDone
 * finishes them later. Between the two steps the name stands in _loadingPanels, which works as a
 * ticket: ClosePanel can take it away, and the finished load is then dropped.
 */
using Engine.Content;
using Engine.Ui;

namespace LuaLayer;

public sealed partial class PanelManager
{
    private const string CreationTag = "PanelManager.CreatePanel";

    /// <summary>Shows a built-in panel, by its name without "Panel". It exists when the call returns.</summary>
    public void CreatePanel(string panel, Action<Node>? loadFinish = null, bool hasRaycaster = false)
    {
        // "Prompt" becomes "PromptPanel", loaded from "UI/Prompt/PromptPanel".
        string panelName = panel + Suffix;
        string panelPath = $"UI/{panel}/{panelName}";
        if (BuiltIn.Load<Template>(panelPath) is { } template)
        {
            CreatePanel(panelName, template, loadFinish, hasRaycaster);
        }
        else
        {
            LogManager.LogError("CreatePanel failed. panelPrefab is null. panelPath:" + panelPath);
        }
    }

    /// <summary>
    /// Loads a panel from the bundle "UI/" + group. Once it exists, its script module gets "Init" with <paramref name="panel"/>,
    /// and <paramref name="func"/> is called with the panel's node and <paramref name="arguments"/>.
    /// </summary>
    public void CreatePanel(
        string? group, string panelName, object? panel = null, LuaFunction? func = null, object? arguments = null, bool isForLua = true)
    {
        // Only a living panel blocks the name. One that is registered but destroyed passes here
        // and is cleared away below.
        if (_panelDict.GetValueOrDefault(panelName).IsAlive())
        {
            LogManager.LogAlertDebug(panelName + " is already existed.", CreationTag);
            return;
        }

        Loading.Priority = LoadPriority.High;
        if (_loadingPanels.Contains(panelName))
        {
            LogManager.LogError("CreatePanel failed. The panel is already loading now. panelName:" + panelName);
            return;
        }

        // A panel that was destroyed behind the manager's back gives up its place.
        Unregister(panelName);
        // The ticket has to be there before the load starts, because the callback gives up when it
        // can't remove it.
        _loadingPanels.Add(panelName);
        object loadingArgs = new[] { panelName, panel, func, arguments, isForLua };
        ResUtil.LoadPrefab("UI", group, panelName, LoadPanelPrefabDone, loadingArgs);
    }

    /// <summary>Whether the node that was handed over is still there.</summary>
    internal static bool HasArrived(Node? panel)
    {
        if (!panel.IsAlive())
        {
            // A destroyed node is not a null reference, so the two cases get different messages.
            LogManager.LogAlertDebug(panel is null ? "'obj' is null." : "'panelGO' is null.", "GameManager.ReadyToExtractRes");
        }

        return panel.IsAlive();
    }

    private void CreatePanel(string panelName, Template template, Action<Node>? loadFinish, bool hasRaycaster)
    {
        if (Place(panelName, template) is { } node)
        {
            if (hasRaycaster)
            {
                node.GetOrAddComponent<Raycaster>();
            }

            // Runs only for a panel that was placed, so the callback finds it already registered.
            loadFinish?.Invoke(node);
        }
    }

    private void LoadPanelPrefabDone(Asset? obj, object? param)
    {
        if (obj.Alive() is not Template template)
        {
            LogManager.LogAlertDebug("'panelPrefab' is null.", CreationTag);
        }
        else if (param is not object?[] { Length: 5 } args || args is not [string panelName, _, _, _, bool isForLua])
        {
            LogManager.LogError("loadingArgs is null.");
        }
        else if (!_loadingPanels.Remove(panelName))
        {
            // ClosePanel removed the name while the load was running, so nothing is created.
            LogManager.LogAlertNoharmDebug("Stop to CreatePanel. The panel's loading state has been deleted. panelName:" + panelName);
        }
        else
        {
            CreatePanel(panelName, args[1], template, args[2] as LuaFunction, args[3], isForLua);
            Loading.Priority = LoadPriority.Normal;
        }
    }

    private void CreatePanel(string panelName, object? panel, Template template, LuaFunction? func, object? arguments, bool isForLua)
    {
        if (Place(panelName, template) is not { } node)
        {
            return;
        }

        node.GetOrAddComponent<Raycaster>();
        if (AppConst.DEBUG_MODE)
        {
            // Panels in the filter have no place in the stack and are logged as 0. For the others
            // Place has just stored the canvas, so the lookup finds it.
            int order = IsInFilter(panelName) ? 0 : _panelCanvasDict[panelName].SortingOrder;
            LogManager.Log($"name:{panelName}; sortingOrder:{order}.", "CreatePanel");
        }

        if (isForLua)
        {
            // Init comes before the callback below, so the callback gets a node whose script
            // module is set up.
            node.AddComponent<LuaBehaviour>().Init(panel);
        }

        // The function is good for this one call: it is disposed right after it.
        func?.Call(node, arguments);
        func?.Dispose();
    }
}
