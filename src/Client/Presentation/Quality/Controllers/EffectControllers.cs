namespace Client.Presentation;

/// <summary>Shows a model's decorative effects if the level allows them and the particle budget has room at that moment.</summary>
public sealed class ModelEffectController : Component, IQualityController
{
    private const string Missing = "modelEffectGO is null. i:";

    public List<Node?>? ModelEffectGOs { get; set; }

    public void SetGameQuality(int quality)
    {
        if (ModelEffectGOs is null)
        {
            return;
        }

        if ((GameQuality)quality is < GameQuality.LOW or > GameQuality.HIGH)
        {
            LogManager.LogError("SetGameQuality Failed. invalid game quality: " + quality);
        }
        else if (ManagerUtil.ParticleSystemManager?.ActiveParticleSystemCount is { } running)
        {
            bool shown = quality != (int)GameQuality.LOW && running < ParticleSystemConst.BudgetOf((GameQuality)quality);
            ModelEffectGOs.SetAllActive(shown, Missing);
        }
    }

    protected override void OnCreate()
    {
        if (ModelEffectGOs is not null && ManagerUtil.QualityManager is { } quality)
        {
            SetGameQuality(quality.Quality);
            quality.AddModelEffectController(this);
        }
    }

    protected override void OnDestroy()
    {
        if (ModelEffectGOs is not null && ManagerUtil.QualityManager is { } quality)
        {
            quality.RemoveModelEffectController(this);

            // Those that go with the model may have gone first; only an entry that never was is a fault.
            foreach (var (i, _) in ModelEffectGOs.Index().Where(entry => entry.Item is null))
            {
                LogManager.LogError(Missing + i);
            }
        }
    }
}

/// <summary>Hides a scene's decorative effects at the lowest level.</summary>
public sealed class SceneEffectController : Component, IQualityController
{
    public List<Node?>? SceneEffectGOs { get; set; }

    public void SetGameQuality(int quality) => SceneEffectGOs?.SetAllActive(quality != (int)GameQuality.LOW, "sceneEffectGO is null. i:");

    protected override void OnCreate()
    {
        if (SceneEffectGOs is not null && ManagerUtil.QualityManager is { } quality)
        {
            SetGameQuality(quality.Quality);
            quality.AddSceneEffectController(this);
        }
    }
}

internal static class GovernedNodes
{
    /// <param name="missing">The error for one that is gone, before its index.</param>
    public static void SetAllActive(this List<Node?> nodes, bool active, string missing)
    {
        foreach (var (i, node) in nodes.Index())
        {
            if (node.IsAlive())
            {
                node.SetActive(active);
            }
            else
            {
                LogManager.LogError(missing + i);
            }
        }
    }
}
