/*
 * Declares five graph actions that hold only public parameters with their defaults and override
 * neither OnEnter nor OnExit, so a graph that names one can carry its values while entering or
 * leaving it runs no code from here.
 */
using Engine.Graphs;

namespace Client.World;

// Level scripts may contain these, with their parameters. They do nothing.

public sealed class ActionFinishLevelDialog : GraphAction
{
    public Parameter<bool> disableOnExit = true;
}

public sealed class ActionPauseBattleTime : GraphAction
{
    public bool enable;
    public Parameter<bool> disableOnExit = true;
}

public sealed class ActionRageLightUI : GraphAction
{
    public bool enable;
    public bool isRage;
    public Parameter<bool> disableOnExit = true;
}

public sealed class ActionTutorialSetup : GraphAction
{
    public bool buttonShow = true;
    public bool buttonEnable = true;
    public int soltNum = -1;
    public Parameter<bool> disableOnExit = true;
}

public sealed class ActionUIBtn : GraphAction
{
    public string btnName = "";
    public bool active;
}
