namespace Client.Resources;

/// <summary>The body of "ObjectPool"/"Despawn".</summary>
/// <param name="ReturnToPool">Move the object back under its pool's node first.</param>
/// <param name="Delay">Seconds; 0 despawns at once.</param>
public sealed record DespawnParam(Node? GO, string? PoolName, bool ReturnToPool, float Delay);
