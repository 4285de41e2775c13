/*
 * Turns the descriptions of exported types into tables on the script side. Bind stores all
 * descriptions and then defines the global types; Define hands the members to a function of the
 * prelude and keeps the two tables that it returns, one for the class and one as the metatable of
 * its objects. The other methods answer from these kept references. The references also keep the
 * tables alive, which lets an address stand for a type.
 */
namespace LuaLayer;

/// <summary>Makes the global table of each exported type, and the metatable of its objects.</summary>
internal sealed class ClassRegistry
{
    private readonly Dictionary<Type, ExportedClass> _described = [];
    private readonly Dictionary<Type, int> _metatables = [];
    private readonly Dictionary<Type, int> _tables = [];
    private readonly Dictionary<nint, Type> _typesByTable = [];

    public void Bind(LuaState state, IReadOnlyList<ExportedClass> classes)
    {
        // All descriptions must be in place before the first Define, because it collects the
        // members of base types too, and a base may come later in the list.
        foreach (var exported in classes)
        {
            _described[exported.Type] = exported;
        }

        foreach (var exported in classes.Where(exported => exported.IsGlobal))
        {
            Define(state, exported.Type);
        }
    }

    /// <summary>
    /// True only once Define has succeeded; a base class that is merely described does not count.
    /// </summary>
    public bool IsExported(Type type) => _tables.ContainsKey(type);

    /// <summary>
    /// The full name tells types apart that share a short one.
    /// </summary>
    public Type? Find(string name) => _tables.Keys.FirstOrDefault(type => type.Name == name || type.FullName == name);

    /// <summary>The type whose global table this is.</summary>
    public Type? TypeAt(LuaStack stack, int index) => _typesByTable.GetValueOrDefault(stack.AddressOf(index));

    public bool TryPushClass(LuaStack stack, Type type)
    {
        if (_tables.TryGetValue(type, out int table))
        {
            stack.PushKept(table);
        }

        // An unknown type leaves zero in the variable. Then nothing has been pushed, and the
        // caller must push something else.
        return table != 0;
    }

    /// <summary>That of the nearest exported ancestor. The last of them is <see cref="object"/>, which has no members.</summary>
    public int MetatableOf(Type type) =>
        _metatables.TryGetValue(type, out int metatable) ? metatable : _metatables[type] = MetatableOf(type.BaseType!);

    public void Define(LuaState state, Type type)
    {
        using var call = state.BeginCall(state.Prelude.DefineClass);
        var stack = call.Stack;
        // The order of the pushes is the order of the prelude's parameters: name, static members,
        // instance members, then the enum's values by name, or nil for other types.
        stack.PushText(type.Name);
        PushMembers(stack, type, statics: true);
        PushMembers(stack, type, statics: false);
        stack.Push(type.IsEnum ? Enum.GetNames(type).ToDictionary(name => name, name => Enum.Parse(type, name)) : null);
        if (call.Run(results: 2))
        {
            // The class table lies below the metatable. If the call fails, none of the maps
            // changes and the type stays unexported.
            _tables[type] = stack.Keep(-2);
            _typesByTable[stack.AddressOf(-2)] = type;
            _metatables[type] = stack.Keep(-1);
        }
    }

    // One table of functions for each kind of member, in the order of the kinds.
    private void PushMembers(LuaStack stack, Type type, bool statics)
    {
        // The lookup gives an empty group for a missing kind, so each kind still gets its table:
        // methods at 1, getters at 2, up to removers at 5.
        var members = Overloads(type).Where(overload => overload.IsStatic == statics).ToLookup(overload => overload.Kind);
        int table = stack.PushTable();
        foreach (var kind in Enum.GetValues<MemberKind>())
        {
            // Overloads of one name share a single function, with the type's own ahead of the
            // inherited ones.
            var groups = members[kind].GroupBy(overload => overload.Name)
                .Select(group => (group.Key, (HostFunction)new MemberGroup(statics ? null : type, [.. group]).Call));
            stack.State.Functions.PushAll(stack, groups, type.Name);
            stack.SetItem(table, (int)kind + 1);
        }
    }

    private IEnumerable<Overload> Overloads(Type type)
    {
        var own = _described.GetValueOrDefault(type)?.Overloads ?? [];
        // A parent's static New is left out at each level; otherwise New on the child's table
        // could run the parent's function.
        return type.BaseType is { } parent ? own.Concat(Overloads(parent).Where(overload => overload is not { IsStatic: true, Name: "New" })) : own;
    }
}
