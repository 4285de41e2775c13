namespace Client.Resources;

/// <summary>Names one resource to preload. <paramref name="Pattern"/> tells how it is loaded.</summary>
public record struct ResID(string Category, string Group, string Name, string Pattern, bool IsPermanent = false);
