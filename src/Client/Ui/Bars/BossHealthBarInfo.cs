namespace Client.Ui;

/// <param name="Target">Null when no boss is shown.</param>
/// <param name="HealthCount">The number of layers into which the health is cut.</param>
public record struct BossHealthBarInfo(Entity? Target, string? Name, string? HeadIcon, int Level, int HealthCount);
