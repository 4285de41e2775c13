/*
 * Drives a time value in a shader. OnCreate picks the renderer and keeps its material, OnFrame
 * adds up the frame times and writes the sum, and enabling or disabling sets it to 0.
 */
using Engine.Effects;
using Engine.Rendering;

namespace Client.Presentation;

/// <summary>Gives its renderer's own material a clock that starts anew whenever it is enabled.</summary>
public sealed class RippleShaderTimeControl : Component
{
    private static readonly PropertyId UpdateTime = "_UpdateTime";

    /// <summary>
    /// Stays null when either check in OnCreate fails; OnFrame and Restart then do nothing.
    /// </summary>
    private Material? _material;
    private float _time;

    protected override void OnCreate()
    {
        if ((GetComponent<MeshRenderer>() as Renderer ?? GetComponent<ParticleRenderer>()) is not { } renderer)
        {
            Log.Information("<color=red>renderer ================ null </color>");
        }
        else if (renderer.SharedMaterial is null)
        {
            Log.Warning("material is null");
        }
        else
        {
            _material = renderer.Material;
        }
    }

    protected override void OnEnable() => Restart("<color=green>OnEnable</color>");

    protected override void OnDisable() => Restart("<color=green>OnDisable</color>");

    /// <summary>
    /// Without a material the argument is not evaluated either, so _time stands still.
    /// </summary>
    protected override void OnFrame() => _material.Alive()?.SetFloat(UpdateTime, _time += Time.Delta);

    private void Restart(string line)
    {
        if (_material.IsAlive())
        {
            _material.SetFloat(UpdateTime, _time = 0);
            Log.Information(line);
        }
    }
}
