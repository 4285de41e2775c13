using Engine.Effects;

namespace Client.Presentation;

public static class ParticleSystemUtil
{
    /// <summary>Of hidden systems too. A range of sizes becomes one size.</summary>
    public static void ScaleParticle(Node obj, float scale)
    {
        foreach (var system in obj.GetComponentsInChildren<ParticleEmitter>(includeInactive: true))
        {
            system.StartSize = system.StartSize.Constant * scale;
        }
    }

    /// <summary>Shows the effect, from its beginning.</summary>
    public static void PlayFX(Node? fx)
    {
        fx.Alive()?.SetActive(true);
        if (fx.Alive()?.GetComponent<ParticleEmitter>() is { } system)
        {
            system.Stop();
            system.Play();
        }
    }
}
