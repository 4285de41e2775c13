/*
 * Runs a stage of start-up as a chain of callbacks, each load starting the next one when it has
 * arrived. Shaders are registered, their variants are warmed up, the materials follow, and the
 * second material leads to the script function that loads the tables. The sounds start beside this
 * chain and nothing in it uses them. Progress climbs from 0.2 to 0.9 on the way. Fail only reports
 * and returns, so each step that calls it must also stop the chain itself.
 */
using Engine.Audio;
using Engine.Content;
using Engine.Rendering;

namespace Client.Resources;

/// <summary>Loads shaders, their variants and the shared materials in turn, and then asks the scripts for the tables.</summary>
internal static class PermanentResources
{
    private const string SoundGroup = "Sound2";

    // From here on only the scripts move the loading screen: without them it would stand for ever.
    private const float SecondsForScripts = 60;
    /// <summary>
    /// Answers true or false, not the function itself. rawget passes by any metatable on _G, so
    /// asking for a global that does not exist cannot set off a handler there.
    /// </summary>
    private const string ScriptsCanGoOn = "local game = rawget(_G, 'Game') return type(game) == 'table' and game.LoadMetaData ~= nil";

    public static void LoadPermanentRes()
    {
        Report(0.2f, "开始加载声音文件");
        if (ManagerUtil.ResourceManager is { } resources)
        {
            LoadSounds(resources);
            LoadShaders(resources);
        }
    }

    // Nothing waits for the sounds, and the game can do without them.
    private static void LoadSounds(ResourceManager resources)
    {
        if (ManagerUtil.SoundManager is not { } sounds)
        {
            return;
        }

        resources.LoadObject<AudioClip>(ResConst.SOUND_CATEGORY, SoundGroup, "UI_ButtonClick", ResConst.MP3_EXT, asset =>
        {
            if (asset is AudioClip clip)
            {
                // Kept under the clip's own name, not under the name that was asked for. A null or
                // an asset of another type is passed over.
                sounds.Add(clip.Name, clip);
            }
        });
        resources.LoadPrefab(ResConst.SOUND_CATEGORY, SoundGroup, "UI_AudioSource", asset =>
        {
            if (asset is Template template)
            {
                sounds.UiAudioSourcePrefab = template;
            }
        });
    }

    private static void LoadShaders(ResourceManager resources)
    {
        if (ProxyUtil.ShaderProxy is not { } registry)
        {
            return;
        }

        resources.LoadShaders(ResConst.SHADER_CATEGORY, ResConst.SHADER_CATEGORY, shaders =>
        {
            // Null means that the load as a whole has failed. Single gaps inside the array are
            // left to Register, which does not stop the chain.
            if (shaders is null)
            {
                Fail("load shaders failed.");
                return;
            }

            Register(registry, shaders);
            Report(0.5f, "加载shader结束");
            resources.LoadObject<ShaderVariants>(
                ResConst.SHADER_CATEGORY,
                ResConst.SHADER_CATEGORY,
                ResConst.SHADER_VARIANTS,
                ResConst.SHADER_VARIANTS_EXT,
                variants => WarmUp(resources, variants));
        });
    }

    /// <summary>
    /// A bad element is logged and the rest are still registered. The index goes into the log
    /// because a null has no name to show.
    /// </summary>
    private static void Register(ShaderProxy registry, Asset?[] shaders)
    {
        foreach (var (index, asset) in shaders.Index())
        {
            if (asset is Shader shader)
            {
                registry.AddShader(shader.Name, shader);
            }
            else
            {
                LogManager.LogError((asset is null ? "obj is null. i:" : "shader is null. i:") + index);
            }
        }
    }

    private static void WarmUp(ResourceManager resources, Asset? asset)
    {
        // Null and a wrong type both end start-up with the same text for the player; only the
        // logged cause tells them apart.
        if (asset is not ShaderVariants variants)
        {
            Fail(asset is null ? "load ShaderVariantCollection failed." : "shaderVariantCollection is null.");
            return;
        }

        Report(0.6f, "准备编译shader...");
        variants.WarmUp();
        Report(0.8f, "shader编译完成");
        LoadMatrials(resources);
    }

    private static void LoadMatrials(ResourceManager resources)
    {
        if (ProxyUtil.MaterialProxy is not { } registry)
        {
            return;
        }

        // The two materials are not equal. This one has no follow-up, and its failure is only
        // logged. The next one carries the chain: its arrival starts LoadConfig and its failure
        // ends start-up. LoadConfig does not wait for this one.
        Load(MaterialConst.DEFAULT_SHADER_X, onLoaded: null, onFailed: cause => LogManager.LogError(cause));
        Load(MaterialConst.DEFAULT_UI_GRAY, LoadConfig, Fail);

        void Load(string name, Action? onLoaded, Action<string> onFailed) =>
            resources.LoadMaterial(ResConst.MATERIAL_CATEGORY, name, asset => Keep(name, asset, onLoaded, onFailed));

        void Keep(string name, Asset? asset, Action? onLoaded, Action<string> onFailed)
        {
            if (asset is Material material)
            {
                // Registered before the follow-up runs, so LoadConfig and the scripts it calls can
                // already find this material. The key is the name that was asked for.
                registry.AddMaterial(name, material);
                onLoaded?.Invoke();
            }
            else
            {
                onFailed(asset is null ? "Load material failed. " + name : "'mat' is null.");
            }
        }
    }

    private static void LoadConfig()
    {
        Report(0.9f, "加载必要资源结束，准备加载配置表...");
        LogManager.LogDebug("开始加载配置表...");
        // Only a plain false stops here. A null, as when there is no State, takes the other
        // branch.
        if (LuaManager.State?.DoString(ScriptsCanGoOn) is false)
        {
            Fail("There is no script function 'Game.LoadMetaData'.");
        }
        else
        {
            // The call ends with the loading screen.
            Node.Find("LoadingPanel")?.Transform.CallLater(SecondsForScripts, () => Fail("The scripts have not ended the loading screen."));
            // Called after the timer has been set, so that the limit also covers a call that
            // starts well but never finishes its work.
            Util.CallLuaMethod("Game", "LoadMetaData");
        }
    }

    /// <summary>
    /// The player sees the same text at each report and only the bar moves; debugLine goes to the
    /// log alone.
    /// </summary>
    private static void Report(float progress, string debugLine)
    {
        StartUpScreen.Show(VersionCommonConst.start_download_movie, progress);
        LogManager.LogDebug(debugLine);
    }

    private static void Fail(string cause) => StartUpScreen.Fail(cause, VersionCommonConst.failed_to_load_resource);
}
