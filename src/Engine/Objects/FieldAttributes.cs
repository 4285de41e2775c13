namespace Engine;

/// <summary>
/// Run-time state: a public field or writable property that content files cannot set and that copies do not take over.
/// </summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class TransientAttribute : Attribute;

/// <summary>A member that content files can set, and that copies take over, although it is not public.</summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class SerializedAttribute : Attribute;
