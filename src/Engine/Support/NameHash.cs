namespace Engine;

public static class NameHash
{
    /// <summary>FNV-1a over the characters: the same in every run, and 0 for the empty name only.</summary>
    public static int Of(ReadOnlySpan<char> name)
    {
        uint hash = 2166136261;
        foreach (char character in name)
        {
            hash = (hash ^ character) * 16777619;
        }

        return name.IsEmpty ? 0 : hash == 0 ? 1 : (int)hash;
    }
}
