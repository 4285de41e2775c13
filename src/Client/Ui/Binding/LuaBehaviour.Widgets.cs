/*
 * Connects buttons, input fields and sliders to script functions, and buttons to compiled actions
 * too. The script overloads wrap their extra arguments in a closure for BindClick, BindInput or
 * BindSlider, which check the target, the function and the component in turn and stop with a
 * logged error at the first that is missing. Bind then records widget and function, and only after
 * it is the new listener added. Removal needs the same transform or node that was used to bind,
 * since its id is the key.
 */
using Engine.Ui;

namespace LuaLayer;

public sealed partial class LuaBehaviour
{
    private const float ClickSoundSeconds = 0.5f;

    /// <summary>For compiled code: it plays no sound and replaces nothing.</summary>
    public void AddClick(Transform? tf, Action? func)
    {
        if (!Exists(tf, NoTransform))
        {
            return;
        }

        if (func is null)
        {
            LogManager.LogError("func is null. " + tf.Name);
        }
        else if (Find<Button>(tf.Node, "button is null. ") is { } button)
        {
            // Registered so that RemoveClick and OnDestroy can find the button. No function is
            // cached and no listener taken off, so the action joins those already there.
            _buttonDict.Register(tf, button);
            button.Clicked.Add(func);
        }
    }

    public void AddClick(Transform? tf, LuaFunction? luaFunc) => BindClick(tf, luaFunc, func => func.Call(tf));

    public void AddClick(Transform? tf, int index, LuaFunction? luaFunc) => BindClick(tf, luaFunc, func => func.Call(tf, index));

    public void AddClick(Transform? tf, int index, LuaFunction? luaFunc, object? param) =>
        BindClick(tf, luaFunc, func => func.Call(tf, index, param));

    public void AddClick(Transform? tf, LuaFunction? luaFunc, object? param) => BindClick(tf, luaFunc, func => func.Call(tf, param));

    public void AddClick(Transform? tf, LuaFunction? luaFunc, object? param0, object? param1) =>
        BindClick(tf, luaFunc, func => func.Call(tf, param0, param1));

    public void AddInputEditEndEvent(Node? go, LuaFunction? luaFunc) => BindInput(go, luaFunc, text => luaFunc!.Call(go, text));

    public void AddInputEditEndEvent(Node? go, LuaFunction? luaFunc, object? param) =>
        BindInput(go, luaFunc, text => luaFunc!.Call(go, text, param));

    public void AddSliderEvent(Transform? tf, LuaFunction? luaFunc) => BindSlider(tf, NoNode, luaFunc, value => luaFunc!.Call(tf, value));

    public void AddSliderEvent(Transform? tf, LuaFunction? luaFunc, object? param) =>
        BindSlider(tf, NoTransform, luaFunc, value => luaFunc!.Call(tf, value, param));

    public void RemoveClick(Transform? tf) => Unbind(_buttonDict, tf, NoTransform, LuaBehaviourType.CLICK);

    public void RemoveInputEditEndEvent(Node? go) => Unbind(_inputFieldDict, go, NoNode, LuaBehaviourType.INPUT);

    public void RemoveSliderEvent(Transform? tf) => Unbind(_sliderDict, tf, NoTransform, LuaBehaviourType.SLIDER);

    private void BindClick(Transform? tf, LuaFunction? luaFunc, Action<LuaFunction> call)
    {
        if (Exists(tf, NoTransform) && IsGiven(luaFunc, tf) && Find<Button>(tf.Node, "button is null. ") is { } button)
        {
            // Bind may take every listener off the button, so the new one must be added after it.
            Bind(_buttonDict, tf, button, luaFunc, LuaBehaviourType.CLICK);
            button.Clicked.Add(() =>
            {
                // Sent before the script runs, so an error in the script cannot silence the click.
                AppFacade.Instance.SendNotification(NotiConst.SOUND, new object[] { "UI_ButtonClick", ClickSoundSeconds }, "PlayUISound");
                call(luaFunc);
            });
        }
    }

    private void BindInput(Node? go, LuaFunction? luaFunc, Action<string> listener)
    {
        if (Exists(go, NoNode) && IsGiven(luaFunc, go, "luaFunc is null. ") && Find<InputField>(go, "input is null. ") is { } input)
        {
            Bind(_inputFieldDict, go, input, luaFunc, LuaBehaviourType.INPUT);
            input.EditEnded.Add(listener);
        }
    }

    private void BindSlider(Transform? tf, string ifMissing, LuaFunction? luaFunc, Action<float> listener)
    {
        if (Exists(tf, ifMissing) && IsGiven(luaFunc, tf) && Find<Slider>(tf.Node, "slider is null. objName:") is { } slider)
        {
            Bind(_sliderDict, tf, slider, luaFunc, LuaBehaviourType.SLIDER);
            slider.Changed.Add(listener);
        }
    }

    private void Bind<T>(BoundWidgets<T> widgets, EngineObject key, T widget, LuaFunction luaFunc, LuaBehaviourType type)
        where T : Component
    {
        // For a key that is already there, this logs an alert and keeps the first entry.
        widgets.Register(key, widget);
        // When the cache answers true, the event is emptied, compiled listeners included, so that
        // the function the caller adds next is alone on it. This is how a second AddClick on one
        // transform replaces the first.
        if (_luaFuncDicts.CacheLuaFunc(key, luaFunc, type))
        {
            widgets.RemoveListeners(widget);
        }
    }

    private void Unbind<T>(BoundWidgets<T> widgets, EngineObject? key, string ifMissing, LuaBehaviourType type) where T : Component
    {
        if (Exists(key, ifMissing))
        {
            // This clears the event only for a registered, live widget and otherwise just logs;
            // the cached function is removed in either case.
            widgets.Unregister(key);
            _luaFuncDicts.Remove(key, type);
        }
    }
}
