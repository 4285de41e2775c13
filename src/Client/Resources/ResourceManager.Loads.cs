using Engine.Content;
using Engine.Rendering;

namespace LuaLayer;

// The loads of compiled code: each names its bundle and gives the answer the form that its caller wants.
public sealed partial class ResourceManager
{
    /// <summary>Despite its name it loads any kind of asset. The callback gets null for a missing one.</summary>
    public void LoadPrefab(string category, string? group, string name, Action<Asset?>? func) =>
        LoadOne(Joined(category, group), name, func);

    public void LoadPrefab(string category, string? group, string name, Action<Asset?, object?>? func, object? param) =>
        LoadPrefab(category, group, name, asset => func?.Invoke(asset, param));

    public void LoadPrefab(string category, string? group, string name, object?[]? args, Action<Asset?, object?[]?>? func) =>
        LoadPrefab(category, group, name, asset => func?.Invoke(asset, args));

    /// <summary>The map leads from each name's index to its asset.</summary>
    public void LoadPrefab(string category, string group, string[] names, Action<Dictionary<int, Asset?>>? func) =>
        LoadNamed<Asset>($"{category}/{group}", names, assets => func?.Invoke(assets.Index().ToDictionary()));

    public void LoadPrefab(
        string category, string group, string[] names, object?[]? args, Action<Dictionary<int, Asset?>, object?[]?>? func) =>
        LoadPrefab(category, group, names, assets => func?.Invoke(assets, args));

    /// <summary>Bundles know their assets by name alone: the type and the extension only say what the caller expects.</summary>
    public void LoadObject<T>(string category, string group, string fileName, string ext, Action<Asset?>? func) where T : Asset =>
        LoadOne($"{category}/{group}", fileName, func);

    public void LoadObject<T>(string category, string group, string fileName, string ext, Action<Asset?, object?>? func, object? param)
        where T : Asset => LoadObject<T>(category, group, fileName, ext, asset => func?.Invoke(asset, param));

    public void LoadMaterial(string? group, string matName, Action<Asset?>? func) =>
        LoadOne(Joined(ResConst.MATERIAL_CATEGORY, group), matName, func);

    /// <summary>A missing sprite calls nothing.</summary>
    public void LoadSprite(string category, string? group, string spriteName, Action<Sprite>? func) =>
        LoadNamed<Sprite>(Joined(category, group), [spriteName], sprites =>
        {
            if (sprites is [{ } sprite])
            {
                func?.Invoke(sprite);
            }
        });

    public void LoadSprite(string category, string? group, string[] spriteNames, Action<Sprite?[]>? func) =>
        LoadNamed<Sprite>(Joined(category, group), spriteNames, sprites =>
        {
            if (sprites.Length > 0)
            {
                func?.Invoke(sprites);
            }
        });

    /// <summary>Every sprite of the bundle, whatever the atlas is called; none when the bundle cannot be loaded.</summary>
    public void LoadAtlas(string category, string? group, string atlasName, Action<Sprite[]>? func) =>
        LoadAll<Sprite>(Joined(category, group), sprites =>
        {
            if (sprites is not [_, ..])
            {
                LogManager.LogError("objCount == 0");
            }

            func?.Invoke(sprites ?? []);
        });

    public void LoadAtlas(string category, string? group, string atlasName, Action<Sprite[], object?>? func, object? param) =>
        LoadAtlas(category, group, atlasName, sprites => func?.Invoke(sprites, param));

    /// <summary>The callback gets null when the bundle cannot be loaded.</summary>
    public void LoadShaders(string category, string? group, Action<Asset?[]?>? func) =>
        LoadAll<Shader>(Joined(category, group), shaders => func?.Invoke(shaders));

    public void LoadText(string category, string fileName, Action<TextAsset>? func) =>
        LoadTextAssetBundle(category, fileName, text =>
        {
            if (text is not null)
            {
                func?.Invoke(text);
            }
        });

    /// <summary>The map leaves out what is missing.</summary>
    public void LoadText(string category, string[] fileNames, Action<Dictionary<string, TextAsset>>? func) =>
        LoadNamed<TextAsset>(category, fileNames, texts =>
            func?.Invoke(texts.OfType<TextAsset>().DistinctBy(text => text.Name).ToDictionary(text => text.Name)));

    /// <summary>Gives the bundle itself, inside the call when it is loaded already. While it is, its scene can be loaded by name.</summary>
    public void LoadSceneAssetBundle(string sceneName, Action<Asset?>? func)
    {
        if (AppConst.RES_MODE == AppResMode.ASSET_BUNDLE)
        {
            LoadOne($"{ResConst.MAP_CATEGORY}/{sceneName}", sceneName, func);
        }
        else
        {
            LogManager.LogError("Invalid res mode " + AppConst.RES_MODE);
        }
    }

    private static string Joined(string category, string? group) => string.IsNullOrEmpty(group) ? category : $"{category}/{group}";

    private void LoadOne(string abName, string assetName, Action<Asset?>? func)
    {
        if (CanLoad())
        {
            _requests.LoadAssetBundleAsync<Asset>(abName, assetName, result =>
            {
                if (result is [])
                {
                    LogManager.LogError($"Load assetbundle failed. abName: {abName} assetName: {assetName}");
                }

                func?.Invoke(result?.FirstOrDefault());
            });
        }
    }

    private void LoadTextAssetBundle(string category, string fileName, Action<TextAsset?> func) =>
        LoadNamed<TextAsset>(category, [fileName], texts =>
        {
            if (texts is not [not null])
            {
                LogManager.LogError(texts is []
                    ? "'objs.Length' is 0. Load text data failed."
                    : "'textAsset' is null. Load text data failed. fileName " + fileName);
            }

            func(texts.FirstOrDefault());
        });

    private void LoadNamed<T>(string abName, string[] names, Action<T?[]> func) where T : Asset
    {
        if (CanLoad())
        {
            _requests.LoadAssetBundleAsync<T>(abName, names, result =>
                func(result is null ? new T?[names.Length] : Array.ConvertAll(result, asset => asset as T)));
        }
    }

    private void LoadAll<T>(string abName, Action<T[]?> func) where T : Asset
    {
        if (CanLoad())
        {
            _requests.LoadAssetAllBundleAsync<T>(abName, result => func(result?.OfType<T>().ToArray()));
        }
    }
}
