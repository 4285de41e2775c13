/*
 * Finds the text of a table or wave file in memory, and unpacks its archive when the text is not
 * there yet. Tables are spread over numbered archives, and a built-in index, read at first need,
 * tells which number holds which table. Wave files share a single archive and need no index.
 */
using Engine.Content;

namespace Client.Resources;

/// <summary>Reads tables and wave files out of their archives. An archive is read whole, once. Failures are logged and give null.</summary>
internal sealed class TextArchives
{
    private readonly Dictionary<string, string> _metaDataDict = [];
    private readonly Dictionary<string, string> _waveDataDict = [];
    private Dictionary<string, int>? _metaDataClassifyingDict;

    /// <summary>In the player's language, where there is one. <paramref name="missing"/> begins the error for a lost entry.</summary>
    public string? LoadMetaDataFromZip(string fileName, string missing)
    {
        string entry = fileName + ResConst.JSON_EXT;
        // The untranslated entry stands for its whole archive: once it is in memory, nothing is
        // unpacked.
        if (!_metaDataDict.ContainsKey(entry) && !ReadArchiveOf(fileName))
        {
            return null;
        }

        // A missing translation is passed over without a log line; only the loss of the plain
        // entry is an error.
        return _metaDataDict.GetValueOrDefault(Languages.Translated(fileName) + ResConst.JSON_EXT) ?? Find(_metaDataDict, entry, missing);
    }

    public string? LoadWaveDataFormZip(string fileName)
    {
        string entry = fileName + ResConst.JSON_EXT;
        return _waveDataDict.ContainsKey(entry) || ReadArchive(ResConst.WAVE_DATA_CATEGORY, _waveDataDict)
            ? Find(_waveDataDict, entry, "LoadWaveDataFormZip failed. The file is not existed. fileNameTemp:")
            : null;
    }

    private static string? Find(Dictionary<string, string> texts, string entry, string missing)
    {
        if (!texts.TryGetValue(entry, out string? text))
        {
            LogManager.LogError(missing + entry);
        }

        return text;
    }

    private static bool ReadArchive(string archive, Dictionary<string, string> cache) => Guard.Run(archive, () =>
    {
        foreach (var (entry, text) in ZipHelper.UnZip(Util.PersistentDataPath, archive, ResConst.META_DATA_KEY))
        {
            // Assigned rather than added, so reading an archive again overwrites its entries
            // instead of throwing.
            cache[entry] = text;
        }
    });

    private bool ReadArchiveOf(string table)
    {
        if (_metaDataClassifyingDict is null && !Guard.Run(ResConst.META_DATA_CLASSIFYING, ReadIndex))
        {
            return false;
        }

        // Not null here, since ReadIndex sets the field as its last act.
        if (!_metaDataClassifyingDict!.TryGetValue(table, out int number))
        {
            LogManager.LogError("The metaDataClassifyingIndex is not existed. fileName:" + table);
            return false;
        }

        return ReadArchive($"{ResConst.META_DATA_CATEGORY}_{number}", _metaDataDict);
    }

    private void ReadIndex()
    {
        var asset = BuiltIn.Load<TextAsset>(ResConst.META_DATA_CLASSIFYING) ?? throw new FileNotFoundException("The index is missing.");
        Dictionary<string, int> numbers = [];
        foreach (var (number, tables) in BuildKeys.ReadEncrypted<Dictionary<int, List<string>>>(asset) ?? [])
        {
            // Turns the index round: 1 with tables A and B becomes A to 1 and B to 1. A table
            // listed twice keeps the number read last.
            tables.ForEach(table => numbers[table] = number);
        }

        // Set only when complete, so a failed read leaves it null and the next request tries
        // again.
        _metaDataClassifyingDict = numbers;
    }
}
