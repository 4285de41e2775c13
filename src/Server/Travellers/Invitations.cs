namespace Server;

/// <summary>Travellers say yes to everything.</summary>
internal static class Invitations
{
    /// <summary>The request that accepts the invitation; null for a record that is none.</summary>
    public static object? Accept(object record) => null;
}
