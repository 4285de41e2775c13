namespace LuaLayer;

/// <summary>
/// Scripts see the type as a global of its name, with every public member that is not generic, inherited ones included.
/// Members whose types can't cross over (pointers, most ref structs) are left out.
/// </summary>
[AttributeUsage(AttributeTargets.Class | AttributeTargets.Struct | AttributeTargets.Enum, Inherited = false)]
public sealed class ExportedAttribute : System.Attribute;

/// <summary>Does what <see cref="ExportedAttribute"/> does, for types of other assemblies.</summary>
[AttributeUsage(AttributeTargets.Assembly, AllowMultiple = true)]
public sealed class ExportedTypesAttribute(params Type[] types) : System.Attribute
{
    public IReadOnlyList<Type> Types => types;
}
