namespace Client.Players;

/// <summary>The one load that each wearer waits for in each slot. An older one that arrives all the same must put nothing on.</summary>
internal sealed class PendingLoads
{
    private readonly Dictionary<(EquipType Slot, int Wearer), object> _tickets = [];

    /// <summary>The answer is asked once, on arrival: whether the load is still wanted.</summary>
    public Func<bool> Begin(EquipType slot, int wearer)
    {
        object ticket = _tickets[(slot, wearer)] = new();
        return () => _tickets.GetValueOrDefault((slot, wearer)) == ticket && _tickets.Remove((slot, wearer));
    }

    public void Cancel(EquipType slot, int wearer) => _tickets.Remove((slot, wearer));

    public void CancelAll(int wearer) => Array.ForEach(Enum.GetValues<EquipType>(), slot => Cancel(slot, wearer));

    public void Clear() => _tickets.Clear();
}
