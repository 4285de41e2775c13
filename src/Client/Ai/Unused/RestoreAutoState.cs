namespace Client.Ai;

/// <summary>Graphs may name it; it does nothing.</summary>
public sealed class RestoreAutoState : AIAction;
