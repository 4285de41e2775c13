namespace Client.Platform;

/// <summary>The coordinates in which something is meant.</summary>
[Exported]
public enum Space
{
    World,
    Self,
}

/// <summary>A sample for the script binding: a record with fields.</summary>
[Exported]
public sealed class TestAccount(int id, string name, int sex)
{
    public int id = id;
    public string name = name;
    public int sex = sex;
}

/// <summary>A sample for the script binding: a method that takes an enumeration.</summary>
[Exported]
public sealed class TestEnum
{
    public void Test(Space space)
    {
    }
}

/// <summary>Marks a field that an editor should show but not let anyone change. The running game ignores it.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class ReadOnlyAttribute : System.Attribute;
