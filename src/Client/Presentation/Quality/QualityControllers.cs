namespace Client.Presentation;

/// <summary>A component that shows more or less with the quality level.</summary>
public interface IQualityController
{
    void SetGameQuality(int quality);
}

internal interface IQualityRegistry
{
    void Switch(int quality);

    void Clear();
}

/// <summary>The registered controllers of one class. A destroyed one stays, and is reported, until the list is cleared.</summary>
internal sealed class QualityControllers<T>(string? nameInLog = null) : IQualityRegistry where T : Component, IQualityController
{
    private readonly List<T> _controllers = [];

    public void Add(T controller)
    {
        if (_controllers.Contains(controller))
        {
            LogManager.LogError($"The {nameInLog ?? typeof(T).Name} is already existed. controller:{controller.Name}");
        }
        else
        {
            _controllers.Add(controller);
        }
    }

    public void Remove(T controller)
    {
        if (!_controllers.Remove(controller))
        {
            LogManager.LogAlertDebug($"The {typeof(T).Name} is not existed. controller:{controller.Name}");
        }
    }

    public void Clear() => _controllers.Clear();

    public void Switch(int quality)
    {
        // By index, because what a controller activates may register further ones.
        for (int i = 0; i < _controllers.Count; i++)
        {
            if (_controllers[i].Alive() is { } controller)
            {
                controller.SetGameQuality(quality);
            }
            else
            {
                LogManager.LogError($"{char.ToLowerInvariant(typeof(T).Name[0])}{typeof(T).Name[1..]} is null. i:{i}");
            }
        }
    }
}
