namespace Engine.Rendering;

/// <summary>A shader property by the hash of its name. A name or a kept number converts to it.</summary>
public readonly record struct PropertyId(int Value)
{
    public static readonly PropertyId Color = "_Color";
    public static readonly PropertyId MainTexture = "_MainTex";

    /// <summary>For a texture: the vector that holds its scale (x, y) and offset (z, w).</summary>
    public PropertyId Tiling => new(~Value);

    public static implicit operator PropertyId(string name) => new(NameHash.Of(name));

    public static implicit operator PropertyId(int value) => new(value);
}
