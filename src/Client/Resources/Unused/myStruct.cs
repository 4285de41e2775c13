namespace VezuzaDadeDodido.Socket;

/// <summary>Named variables at fixed offsets. Adding is ignored for a known name or a type without a fixed size.</summary>
public partial class myStruct
{
    private readonly OrderedDictionary<string, VariableInfo> m_structdic = [];

    public int getstructsize { get; private set; }

    public bool isContainsVal(string name) => m_structdic.ContainsKey(name);

    public void AddVariable<T>(string name) => AddVariableValue(name, NewValue<T>());

    public void AddVariable<T>(string name, int nVSize) =>
        AddVariableValue(name, nVSize, Enumerable.Range(0, Math.Max(0, nVSize)).Select(_ => NewValue<T>()).ToArray());

    /// <summary>An empty text in a place of <paramref name="nVSize"/> bytes.</summary>
    public void AddVariable<T>(string name, int nVSize, bool boCheckString) => AddVariableValue<T>(name, nVSize, "");

    public void AddVariableValue<T>(string name, T tValue) => Append(name, tValue, tValue is Array ? null : VariableInfo.SizeOf(tValue));

    public void AddVariableValue<T>(string name, int nVSize, T[] tValue) =>
        Append(name, tValue, nVSize > 0 && tValue.Length == nVSize ? VariableInfo.SizeOf(tValue) : null);

    public void AddVariableValue<T>(string name, int nVSize, string strValue) =>
        Append(name, strValue, typeof(T) == typeof(string) && nVSize > 0 ? nVSize : null);

    /// <summary>False unless the variable exists with exactly the type of the value, and that is no array.</summary>
    public bool SetVariable<T>(string name, T value)
    {
        if (value is null or Array || Find(name, value.GetType()) is not { } variable)
        {
            return false;
        }

        variable.ObjValue = value;
        return true;
    }

    /// <summary>A shorter array leaves the rest at its default; a longer one is refused.</summary>
    public bool SetVariable<T>(string name, T[] value)
    {
        if (GetVariable<T[]>(name) is not { } stored || stored.Length < value.Length)
        {
            return false;
        }

        value.CopyTo(stored, 0);
        for (int i = value.Length; i < stored.Length; i++)
        {
            stored[i] = NewValue<T>()!;
        }

        return true;
    }

    /// <summary>The default unless the variable has exactly that type.</summary>
    public T? GetVariable<T>(string name) => Find(name, typeof(T)) is { } variable ? (T)variable.ObjValue : default;

    /// <summary>Only the last variable can go, since the others' offsets are fixed.</summary>
    public bool RemoveLastVariable(string name)
    {
        if (!m_structdic.TryGetValue(name, out var variable) || variable.nOffSet + variable.nBytesLength != getstructsize)
        {
            return false;
        }

        getstructsize = variable.nOffSet;
        return m_structdic.Remove(name);
    }

    private static T? NewValue<T>() => typeof(T).IsAssignableTo(typeof(myStruct)) ? Activator.CreateInstance<T>() : default;

    private VariableInfo? Find(string name, Type type) =>
        m_structdic.TryGetValue(name, out var variable) && variable.ObjValue.GetType() == type ? variable : null;

    private void Append(string name, object? value, int? size)
    {
        if (value is not null && size is { } length && m_structdic.TryAdd(name, new VariableInfo(getstructsize, length, value)))
        {
            getstructsize += length;
        }
    }
}
