/*
 * Creates the tools node from a built-in template in development runs only, and keeps it over
 * scene loads. Once started, it registers the GM console and the debug drawings as managers.
 */
using Engine.Content;
using Engine.Interaction;

namespace Client.Platform;

/// <summary>The tools that a development run has beside the overlay. F9 opens and closes the GM console.</summary>
public sealed class DeveloperTools : Component
{
    public static void Offer()
    {
        if (Application.IsDevelopment && BuiltIn.Load<Template>("Development/DeveloperTools")?.Instantiate() is { } tools)
        {
            tools.KeepOverSceneLoads = true;
        }
    }

    protected override void OnStart()
    {
        // Both managers must be components of the same template, since they are looked up on this
        // node.
        AppFacade.Instance.AddManager(ManagerName.GM_COMMAND, GetComponent<GmCommandManager>()!);
        AppFacade.Instance.AddManager(ManagerName.DEBUG_DRAW, GetComponent<DebugDrawManager>()!);
    }

    /// <summary>
    /// Paired with the removal in OnDisable, so a disabled component is not called and enabling
    /// again does not subscribe twice.
    /// </summary>
    protected override void OnEnable() => Scenes.Unloaded += ForgetDrawings;

    protected override void OnDisable() => Scenes.Unloaded -= ForgetDrawings;

    protected override void OnFrame()
    {
        if (Input.WasPressed(Key.F9) && GetComponent<GmCommandManager>() is { } console)
        {
            console.OpenGm = !console.OpenGm;
        }
    }

    private void ForgetDrawings(string scene) => GetComponent<DebugDrawManager>()?.activeSceneChanged(scene, null);
}
