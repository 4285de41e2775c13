/*
 * Keeps an unsorted list with at most one entry per property id, because Set looks for the id
 * first and then replaces or appends. Floats and colours are stored as vectors, so the numeric
 * setters and getters all pass through SetVector and FindVector. A texture uses the same entry
 * type with a zero vector beside it, so setting one replaces a vector stored under the same id.
 */
namespace Engine.Rendering;

/// <summary>Values of shader properties. On a renderer they override its materials' without copying those.</summary>
public sealed class PropertyBlock
{
    private readonly List<Entry> _entries = [];

    public bool IsEmpty => _entries.Count == 0;

    public bool Has(PropertyId id) => IndexOf(id) >= 0;

    public void Clear() => _entries.Clear();

    public void CopyFrom(PropertyBlock other)
    {
        // Without this test, copying a block onto itself would clear the list before reading it
        // and lose all values.
        if (other != this)
        {
            _entries.Clear();
            _entries.AddRange(other._entries);
        }
    }

    public void SetFloat(PropertyId id, float value) => SetVector(id, new Vector4(value, 0, 0, 0));

    public void SetColor(PropertyId id, Color value) => SetVector(id, value.ToVector());

    public void SetVector(PropertyId id, Vector4 value) => Set(new Entry(id.Value, value, null));

    public void SetTexture(PropertyId id, Texture? texture) => Set(new Entry(id.Value, default, texture));

    public float GetFloat(PropertyId id) => GetVector(id).X;

    public Color GetColor(PropertyId id) => Color.FromVector(GetVector(id));

    public Vector4 GetVector(PropertyId id) => FindVector(id) ?? default;

    public Texture? GetTexture(PropertyId id) => IndexOf(id) is >= 0 and var index ? _entries[index].Texture.Alive() : null;

    /// <summary>
    /// Null means never set, which lets a material go on to its shader's default; GetVector turns
    /// the same null into zeros.
    /// </summary>
    public Vector4? FindVector(PropertyId id) => IndexOf(id) is >= 0 and var index ? _entries[index].Vector : null;

    private void Set(Entry entry)
    {
        if (IndexOf(entry.Id) is >= 0 and var index)
        {
            _entries[index] = entry;
        }
        else
        {
            _entries.Add(entry);
        }
    }

    // A handful of entries: walking them beats hashing.
    private int IndexOf(PropertyId id)
    {
        for (int i = 0; i < _entries.Count; i++)
        {
            if (_entries[i].Id == id.Value)
            {
                return i;
            }
        }

        return -1;
    }

    private readonly record struct Entry(int Id, Vector4 Vector, Texture? Texture);
}
