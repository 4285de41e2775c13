/*
 * Animates the rim power of skinned-mesh materials. OnCreate gathers the materials once, OnEnable
 * restarts the clock, and OnFrame writes the curve's value, mapped between minRimPower and
 * maxRimPower.
 */
using Engine.Rendering;

namespace Client.Presentation;

/// <summary>Pulses the rim light of skinned meshes along a curve.</summary>
public sealed class RimLightControl : Component
{
    private static readonly PropertyId RimPower = "_RimPower";

    public SkinnedRenderer? skinMeshRenderer;
    public float cycleTime = 1;
    public float minRimPower = 0.5f;
    public float maxRimPower = 8;
    public Curve controllingCurve = new();

    private readonly List<Material> _materials = [];
    private float _elapsedTime;

    public void AddControlKey(float time, float value) => controllingCurve.AddKey(time, value);

    /// <summary>
    /// An assigned or own renderer gives only the materials already on the rim shader; with
    /// neither, those of all skinned renderers found below are taken unfiltered.
    /// </summary>
    protected override void OnCreate() => _materials.AddRange((skinMeshRenderer.Alive() ?? GetComponent<SkinnedRenderer>()) is { } renderer
        ? renderer.Materials.Where(material => material.Shader.Name == RimLightSwitcher.RimShader)
        : Node.GetComponentsInChildren<SkinnedRenderer>().SelectMany(below => below.Materials));

    protected override void OnEnable() => _elapsedTime = 0;

    protected override void OnFrame()
    {
        _elapsedTime += Time.Delta;
        foreach (var material in _materials)
        {
            if (cycleTime > 0 && material.HasProperty(RimPower))
            {
                // Time is not wrapped: 3 seconds into a cycle of 2 evaluates the curve at 1.5.
                material.SetFloat(RimPower, float.Lerp(minRimPower, maxRimPower, controllingCurve.Evaluate(_elapsedTime / cycleTime)));
            }
        }
    }
}
