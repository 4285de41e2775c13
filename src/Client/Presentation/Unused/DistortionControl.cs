namespace Client.Presentation;

/// <summary>Leaves a distortion of the screen out at low quality. It looks once, in its first frame.</summary>
public sealed class DistortionControl : Component
{
    protected override void OnStart()
    {
        if (ManagerUtil.QualityManager is { } quality)
        {
            Node.SetActive((GameQuality)quality.Quality is GameQuality.MEDIUM or GameQuality.HIGH);
        }
    }
}
