namespace Client.Resources;

/// <summary>A preloaded resource on its way back to whoever asked: one object, or for an atlas all of them.</summary>
public record struct Res(ResID ResID, object? Obj, object?[]? Objs = null);
