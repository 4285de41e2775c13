namespace Client.Resources;

/// <summary>An effect, and the seconds after which it goes back to its pool.</summary>
public sealed record DespawnEffectParam(Node? GO, float Delay);
