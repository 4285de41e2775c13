namespace Client.Framework;

/// <summary>The text of a member of an enumeration; <see cref="CommonFunc.GetStringValue"/> reads it.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class StringValueAttribute(string value) : System.Attribute
{
    public string StringValue { get; set; } = value;
}
