namespace Client.World;

/// <summary>The weather has no state to keep, and this model is not registered.</summary>
public sealed class WeatherProxy() : BaseProxy(NAME)
{
    public new const string NAME = "WeatherProxy";
}
