namespace Client.Platform;

/// <summary>The scripts' report about a character: fields joined by "#". Those without a name are passed on as they are.</summary>
internal readonly struct RoleData(string text)
{
    private readonly string[] _fields = text.Split('#');

    public string Event => this[0];

    public string RoleName => this[2];

    public string RoleID => this[3];

    public string ServerName => this[5];

    public string RoleLevel => this[6];

    public string VipLevel => this[7];

    public string Job => this[12];

    public string this[int index] => index < _fields.Length ? _fields[index] : throw new FormatException($"The role data has no field {index}.");
}
