namespace Client.Framework;

public sealed class MemoryProxy() : BaseProxy(NAME)
{
    public new const string NAME = "MemoryProxy";

    /// <summary>The index of the repeating clean-up timer.</summary>
    public int MemoryTimer { get; set; } = TimerManager.NoTimer;
}
