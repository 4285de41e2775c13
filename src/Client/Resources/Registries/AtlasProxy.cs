/*
 * Stores sprite arrays by atlas name and looks up single sprites in them. Temporary atlases can be
 * cleared on their own, while OnClear drops the permanent ones too.
 */
using Engine.Rendering;

namespace Client.Resources;

/// <summary>Sprites under one name. A permanent atlas outlasts scene changes, but not the return to the login.</summary>
public sealed record AtlasData(string AtlasName, Sprite?[] Sprites, bool IsPermanent);

public sealed class AtlasProxy() : BaseProxy(NAME)
{
    public new const string NAME = "AtlasProxy";

    private readonly Dictionary<string, AtlasData> _atlasDict = [];

    public void AddAtlas(string atlasName, Sprite?[] sprites, bool isPermanent)
    {
        // The first atlas under a name stays; a second one is logged and discarded.
        if (!_atlasDict.TryAdd(atlasName, new AtlasData(atlasName, sprites, isPermanent)))
        {
            LogManager.LogError("The atlas is already existed. atlasName:" + atlasName);
        }
    }

    public void RemoveAtlas(string atlasName)
    {
        if (!_atlasDict.Remove(atlasName))
        {
            LogManager.LogError("The atlas is not existed. atlasName:" + atlasName);
        }
    }

    public void ClearAtlas() => _atlasDict.Clear();

    public void ClearTempAtals()
    {
        // Removing entries during the enumeration is allowed by Dictionary in modern .NET; adding
        // some here would make it throw.
        foreach (var atlas in _atlasDict.Values.Where(atlas => !atlas.IsPermanent))
        {
            _atlasDict.Remove(atlas.AtlasName);
        }
    }

    public bool ContainsAtlas(string atlasName) => _atlasDict.ContainsKey(atlasName);

    /// <summary>
    /// Hands out the stored array itself, so a caller's change reaches later readers. Its elements
    /// may be null.
    /// </summary>
    public Sprite?[]? GetSprites(string atlasName)
    {
        if (!_atlasDict.TryGetValue(atlasName, out var atlas))
        {
            LogManager.LogError("atlasData is null. atlasName:" + atlasName);
        }

        return atlas?.Sprites;
    }

    /// <summary>The first of that name that still exists.</summary>
    public Sprite? GetSprite(string atlasName, string spriteName)
    {
        var sprites = GetSprites(atlasName);
        // A missing atlas is logged twice, by GetSprites and here with the sprite's name; a sprite
        // missing from a known atlas gives null without a log entry.
        if (sprites is null)
        {
            LogManager.LogError($"GetSprite failed. sprites is null. atlasName:{atlasName} spriteName:{spriteName}");
        }

        return sprites?.FirstOrDefault(sprite => sprite.IsAlive() && sprite.Name == spriteName);
    }

    public override void OnClear() => ClearAtlas();
}
