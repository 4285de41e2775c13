/*
 * Keeps the register of open panels and their order on the screen. Place adds a panel to the
 * dictionaries and, unless it is in the filter, to the end of the stack; Unregister takes it out
 * of all of them and closes the gap. The root canvas and the camera are looked up on first use and
 * again once they have been destroyed. ClosePanel serves both open panels and those still loading.
 */
using Engine.Content;
using Engine.Rendering;
using Engine.Ui;

namespace LuaLayer;

/// <summary>Creates, stacks and closes the panels under the root canvas.</summary>
[Exported]
public sealed partial class PanelManager : Manager
{
    /// <summary>
    /// Width divided by height. OnCreate sets the scaler's match to 1 above this ratio and to 0
    /// otherwise: 2 gives 1, 1.5 gives 0.
    /// </summary>
    public const float SCREEN_SIZE_RATE = 1.77f;

    private const string Suffix = "Panel";
    private const int OrderStep = 10;

    /// <summary>These take no place in the stack: their templates or views set their order.</summary>
    private static readonly string[] _filterPanels = ["WaitPanel", "TipsPanel", "CaptionPanel", "LoadingPanel"];

    private readonly Dictionary<string, Node> _panelDict = [];
    /// <summary>
    /// Has the same keys as _panelDict. Code that walks the stack indexes it without a check, so
    /// both must change together.
    /// </summary>
    private readonly Dictionary<string, Canvas> _panelCanvasDict = [];
    /// <summary>
    /// Names from bottom to top. The panel at index i has the sorting order (i + 1) * OrderStep, so
    /// the first three have 10, 20 and 30.
    /// </summary>
    private readonly List<string> _panelOrders = [];
    /// <summary>
    /// Names whose load is under way. Removing a name cancels its load.
    /// </summary>
    private readonly List<string> _loadingPanels = [];
    private Transform? _rootCanvasTF;
    private UiRect? _rootCanvasRectTF;
    private Camera? _guiCamera;

    /// <summary>
    /// This is the dictionary itself, not a copy. A change made through it would bypass the
    /// canvases and the stack.
    /// </summary>
    public Dictionary<string, Node> PanelDict => _panelDict;

    public Transform? RootCanvasTF
    {
        get
        {
            // While the canvas is missing, each access searches for it again and logs the error
            // again.
            if (!_rootCanvasTF.IsAlive())
            {
                _rootCanvasTF = Node.Find("[RootCanvas]")?.Transform;
                _rootCanvasTF?.Node.KeepOverSceneLoads = true;
            }

            if (_rootCanvasTF is null)
            {
                LogManager.LogError("'_rootCanvas' is null.");
            }

            return _rootCanvasTF;
        }
    }

    public UiRect? RootCanvasRectTF => _rootCanvasRectTF = _rootCanvasRectTF.Alive() ?? RootCanvasTF?.GetComponent<UiRect>();

    public Camera? GuiCamera
    {
        get
        {
            if (!_guiCamera.IsAlive())
            {
                var guiCameraTF = RootCanvasTF?.Find("GuiCamera");
                _guiCamera = guiCameraTF?.GetComponent<Camera>();
                if (_guiCamera is null)
                {
                    // The first message also appears when the root canvas itself is missing, the
                    // second when the node is there without a camera.
                    LogManager.LogError(guiCameraTF is null ? "guiCameraTF is null." : "Can not find 'GuiCamera'");
                }
            }

            return _guiCamera;
        }
    }

    /// <summary>By the exact name, "Panel" included.</summary>
    public bool ContainsPanel(string panelName) => _panelDict.ContainsKey(panelName);

    public bool IsInFilter(string paneName) => _filterPanels.Contains(paneName);

    /// <summary>Closes the panel, or cancels its load. A name without "Panel" gets it appended.</summary>
    public void ClosePanel(string? panelName)
    {
        if (AppConst.DEBUG_MODE)
        {
            LogManager.Log("ClosePanel. panelName:" + panelName);
        }

        if (string.IsNullOrEmpty(panelName))
        {
            LogManager.LogError("ClosePanel failed. panelName is null or empty.");
            return;
        }

        // The suffix counts anywhere in the name: "Shop" becomes "ShopPanel", while "PanelShop"
        // stays as it is.
        panelName += panelName.Contains(Suffix, StringComparison.Ordinal) ? "" : Suffix;
        // A pending load is cancelled first, and then an open panel of that name is not touched.
        // Only when neither exists is the call reported.
        if (!_loadingPanels.Remove(panelName) && !Unregister(panelName))
        {
            LogManager.LogAlertDebug("ClosePanel failed. The panel is not existed. panelName:" + panelName);
        }
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        if (RootCanvasTF is not { } root)
        {
            LogManager.LogError("RootCanvasTF is null.");
        }
        else if (root.GetComponent<Scaler>() is not { } scaler)
        {
            LogManager.LogError("canvasScaler is null. RootCanvasTF:" + root.Name);
        }
        else
        {
            scaler.Match = Screen.Size.X / Screen.Size.Y > SCREEN_SIZE_RATE ? 1 : 0;
        }
    }

    /// <summary>Copies the template under the root canvas, stacks it and registers it.</summary>
    private Node? Place(string panelName, Template template)
    {
        // A load can meet this too: a built-in panel may have taken its name meanwhile.
        if (ContainsPanel(panelName))
        {
            LogManager.LogError("CreatePanel failed. panel is already existed. " + panelName);
            return null;
        }

        if (RootCanvasTF is not { } root)
        {
            // The property has already logged the missing canvas.
            return null;
        }

        var panel = template.Instantiate(root.Node);
        panel.Name = panelName;
        panel.Layer = Layers.UI;
        panel.Transform.LocalScale = Vector3.One;
        panel.Transform.LocalPosition = Vector3.Zero;
        if (panel.GetComponent<UiRect>() is not { } rect)
        {
            LogManager.LogError($"界面对象 {panelName} 没有矩形变换组件");
            // Nothing is registered yet at this point, so destroying the copy is all the cleanup
            // needed.
            panel.Destroy();
            return null;
        }

        rect.Inset = Vector4.Zero;
        var canvas = panel.GetOrAddComponent<Canvas>();
        canvas.OverrideSorting = true;
        if (!IsInFilter(panelName))
        {
            _panelOrders.Add(panelName);
            // The count already includes this panel, so the first gets 10. It must agree with the
            // formula in UpdatePanelSortingOrder.
            canvas.SortingOrder = _panelOrders.Count * OrderStep;
        }

        _panelDict[panelName] = panel;
        _panelCanvasDict[panelName] = canvas;
        return panel;
    }

    /// <summary>
    /// Returns false for an unknown name. The node may already be gone: its entries are removed all
    /// the same.
    /// </summary>
    private bool Unregister(string panelName)
    {
        if (!_panelDict.Remove(panelName, out var panel))
        {
            return false;
        }

        _panelCanvasDict.Remove(panelName);
        panel.Alive()?.Destroy();
        if (_panelOrders.IndexOf(panelName) is >= 0 and var index)
        {
            _panelOrders.RemoveAt(index);
            // The panels above have moved down one index and need new orders. When the second of
            // three closes, the third goes from 30 to 20.
            UpdatePanelSortingOrder(index);
        }
        else if (!IsInFilter(panelName))
        {
            LogManager.LogError("_panelOrders does not contain the panelName:" + panelName);
        }

        return true;
    }

    private void UpdatePanelSortingOrder(int panelIndex)
    {
        for (int i = panelIndex; i < _panelOrders.Count; i++)
        {
            string panelName = _panelOrders[i];
            // A canvas may have been destroyed from outside while its name is still in the stack.
            // Scripts are notified of the new place either way.
            _panelCanvasDict[panelName].Alive()?.SortingOrder = (i + 1) * OrderStep;
            AppFacade.Instance.SendNotificationToLua("UpdateSortingOrder", panelName);
        }
    }
}
