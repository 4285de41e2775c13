namespace Client.World;

/// <summary>Shows a scene's cheap water at the lowest quality level and its fine water at all others.</summary>
public sealed class WaterQualityController : Component, IQualityController
{
    public List<Node?>? HighWaterGOs { get; set; }

    public List<Node?>? LowWaterGOs { get; set; }

    public void SetGameQuality(int quality)
    {
        if (HighWaterGOs is not null && LowWaterGOs is not null)
        {
            HighWaterGOs.SetAllActive(quality != (int)GameQuality.LOW, "highWaterGO is null. i:");
            LowWaterGOs.SetAllActive(quality == (int)GameQuality.LOW, "lowWaterGO is null. i:");
        }
    }

    protected override void OnCreate()
    {
        if (HighWaterGOs is not null && LowWaterGOs is not null && ManagerUtil.QualityManager is { } quality)
        {
            SetGameQuality(quality.Quality);
            quality.AddWaterQualityController(this);
        }
    }
}
