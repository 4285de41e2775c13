namespace Server;

internal static class Records
{
    /// <summary>Fills a list of a record, which has no setter, in the expression that makes the record.</summary>
    public static TRecord With<TRecord, TItem>(this TRecord record, Func<TRecord, List<TItem>> list, IEnumerable<TItem> items)
    {
        list(record).AddRange(items);
        return record;
    }

    /// <summary>On the plan: neither client nor server lets height count.</summary>
    public static float DistanceTo(this Vector3 from, Vector3 to) => (to - from).Flat.Length();
}
