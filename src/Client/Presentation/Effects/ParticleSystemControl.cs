using Engine.Effects;

namespace Client.Presentation;

/// <summary>Makes a faster, larger or later variant of an effect, without touching each of its systems.</summary>
public sealed class ParticleSystemControl : Component
{
    public float playbackSpeedMultiply = 1;
    public float startSizeMultiply = 1;

    /// <summary>The parts also move apart with the size.</summary>
    public bool updateTransformWithSize;

    public float startDelayAdd;

    protected override void OnCreate()
    {
        foreach (var system in Node.GetComponentsInChildren<ParticleEmitter>())
        {
            system.SimulationSpeed *= playbackSpeedMultiply;
            system.StartSizeMultiplier *= startSizeMultiply;
            system.StartDelayMultiplier += startDelayAdd;
            if (updateTransformWithSize && system.Node != Node)
            {
                system.Transform.LocalPosition *= startSizeMultiply;
            }
        }
    }
}
