namespace Client.World;

/// <summary>The wave's safe areas: no player fights inside one, and only its own camp may enter it.</summary>
public sealed class SafeAreaModule
{
    private const int AnyCamp = 0;

    private readonly List<SafeArea> _areas = [];

    /// <summary>What the server was told last. It outlasts the map.</summary>
    private bool _isInSafeArea;

    public void Init() => Clear();

    public void Clear() => _areas.Clear();

    public void AddSafeArea(SafeArea area) => _areas.Add(area);

    /// <summary>Whether the local player may step there. A step across a border that is allowed is also reported.</summary>
    public bool CanMove(int camp, Vector3 position)
    {
        var area = AreaAt(position);
        if (area is { camp: not AnyCamp } && area.camp != camp)
        {
            return false;
        }

        if (_areas.Count > 0 && _isInSafeArea != (area is not null))
        {
            _isInSafeArea = !_isInSafeArea;
            ChangeInSafeAreaState();
        }

        return true;
    }

    /// <summary>False inside any safe area.</summary>
    public bool CanReleaseSkill(Vector3 position) => AreaAt(position) is null;

    public void ChangeInSafeAreaState() => AppFacade.Instance.SendNotification(NotiConst.MASTER, _isInSafeArea, "UpdateEnterSageAreaState");

    private SafeArea? AreaAt(Vector3 position)
    {
        foreach (var area in _areas)
        {
            if (area.Contains(position))
            {
                return area;
            }
        }

        return null;
    }
}
