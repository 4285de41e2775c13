namespace Client.World;

/// <summary>Follows the local player through the wave's trigger areas, which count only in the order of their indices.</summary>
public sealed class TriggerAreaModule(WaveProxy waves)
{
    /// <summary>The areas that have not been passed yet.</summary>
    public List<TriggerArea> TriggerAreaList { get; } = [];

    public WaveProxy WaveProxy => waves;

    public Transform? MasterTF => field = field.Alive() ?? ProxyUtil.MasterProxy?.MasterTF.Alive();

    public void Init() => Clear();

    public void Clear() => TriggerAreaList.Clear();

    public void AddTriggerArea(TriggerArea area) => TriggerAreaList.Add(area);

    public void Update()
    {
        int due = waves.CurTriggerAreaIndex + 1;
        if (TriggerAreaList.Count == 0 || MasterTF is not { } player || due > waves.MaxTriggerAreaIndex)
        {
            return;
        }

        for (int i = TriggerAreaList.Count - 1; i >= 0; i--)
        {
            if (TriggerAreaList[i].index == due && TriggerAreaList[i].Contains(player.Position))
            {
                waves.CurTriggerAreaIndex++;
                TriggerAreaList.RemoveAt(i);
            }
        }
    }
}
