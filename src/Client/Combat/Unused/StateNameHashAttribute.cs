namespace Client.Combat;

/// <summary>Marks a number as the hash of an animator state's name.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class StateNameHashAttribute : System.Attribute;
