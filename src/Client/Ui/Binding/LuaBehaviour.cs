/*
 * Passes a panel's life cycle to the script module called by its Name, and holds the bindings made
 * on its widgets. Init stores the script's panel object, which the later calls hand back, so it
 * has to come before them. The bind and remove methods share the four stores declared here, one
 * for functions and one for each kind of widget, and OnDestroy empties them. The helpers after it
 * check arguments and log what is missing, so that a failed binding ends without an exception.
 */
using System.Diagnostics.CodeAnalysis;
using Engine.Ui;

namespace LuaLayer;

/// <summary>
/// Ties a panel to the script module of its name, and its widgets to script functions.
/// Binding a widget's event again replaces the earlier function; all are released with the panel.
/// </summary>
[Exported]
public sealed partial class LuaBehaviour : View, IListOwner
{
    private const string NoNode = "go is null. ";
    private const string NoTransform = "tf is null. ";

    private readonly BoundFunctions _luaFuncDicts = new();
    private readonly BoundWidgets<Button> _buttonDict = new("button", button => button.Clicked.Clear());
    private readonly BoundWidgets<InputField> _inputFieldDict = new("InputField", input => input.EditEnded.Clear());
    private readonly BoundWidgets<Slider> _sliderDict = new("Slider", slider => slider.Changed.Clear());
    private object? _panel;

    public void Init(object? panel)
    {
        _panel = panel;
        Util.CallLuaMethod(Name, "Init", Node, panel);
    }

    /// <summary>
    /// The script receives index before loopScrollID, the reverse of the order here; the two
    /// methods below do the same.
    /// </summary>
    public void LoopScrollItemInit(int loopScrollID, int index) =>
        Util.CallLuaMethod(Name, "LoopScrollItemInit", index, loopScrollID, _panel);

    public void LoopScrollItemDespawn(int loopScrollID, int index) =>
        Util.CallLuaMethod(Name, "LoopScrollItemDespawn", index, loopScrollID, _panel);

    public void LoopScrollPageChanged(int loopScrollID, int index) =>
        Util.CallLuaMethod(Name, "LoopScrollPageChanged", index, loopScrollID, _panel);

    protected override void OnDestroy()
    {
        base.OnDestroy();
        // The script hears of the end first, while its functions are still cached and its widgets
        // registered.
        Util.CallLuaMethod(Name, "OnDestroy", _panel);
        _luaFuncDicts.Clear();
        _buttonDict.Clear(id => LogManager.LogAlertDebug("button is null. objInstanceID:" + id));
        _inputFieldDict.Clear(id => LogManager.LogError("inputField is null. objInstance:" + id));
        _sliderDict.Clear(id => LogManager.LogError("slider is null. objInstanceID:" + id));
        ReleaseBundle();
        if (AppConst.DEBUG_MODE)
        {
            LogManager.Log($"~{Name} was destroy!", "LuaBehaviour.OnDestroy");
        }
    }

    /// <summary>
    /// A function that is null or no longer alive counts as not given. The widget's name goes into
    /// the log, so test the widget with Exists first.
    /// </summary>
    private static bool IsGiven([NotNullWhen(true)] LuaFunction? luaFunc, EngineObject widget, string error = "luafunc is null. ")
    {
        if (luaFunc is { IsAlive: true })
        {
            return true;
        }

        LogManager.LogError(error + widget.Name);
        return false;
    }

    private static T? Find<T>(Node node, string error) where T : Component
    {
        var widget = node.GetComponent<T>();
        if (widget is null)
        {
            LogManager.LogError(error + node.Name);
        }

        return widget;
    }

    private bool Exists([NotNullWhen(true)] EngineObject? widget, string error)
    {
        if (widget.IsAlive())
        {
            return true;
        }

        // The panel's name is logged, since a missing widget has none to give.
        LogManager.LogError(error + Name);
        return false;
    }

    // A panel's bundle is named like the panel, without "Panel".
    private void ReleaseBundle()
    {
        // Lower case comes first because the search and the replacement are case-sensitive:
        // BagPanel becomes bagpanel, then bag.upk. A name without "panel" unloads nothing.
        string name = Name.ToLowerInvariant();
        if (AppConst.RES_MODE == AppResMode.ASSET_BUNDLE && name.Contains("panel", StringComparison.Ordinal))
        {
            AppFacade.Instance.SendNotification(NotiConst.RESOURCE, name.Replace("panel", "") + ".upk", "UnloadAssetBundle");
        }
    }
}
