using System.Security.Cryptography;
using Client.Resources;
using Engine.Content;
using Engine.Platform;
using Server;

namespace Play.Tests.Resources;

/// <summary>A small game as a player has it: a shipped package, a home folder, and perhaps a game centre with later content.</summary>
internal sealed class Installation : IDisposable
{
    private readonly DirectoryInfo _folder = Directory.CreateTempSubdirectory("lantern-river-player-");

    /// <param name="spareScripts">Folders of scripts beyond the three that start-up needs; each is a copied-out file.</param>
    public Installation(bool updates = false, int spareScripts = 8)
    {
        Source.Borrow("Traditional.json", "builtin/VersionCommonMetaData.csv", "builtin/Config/Language.json", "builtin/Config/DefaultSetting.json");
        SpareScripts = spareScripts;
        WriteScripts("shipped");
        if (updates)
        {
            Source.Build().ThrowIfFaulty();
            Centre = new GameCentre(ServerOptions.ForTests(_folder.FullName) with { CentreFolder = Source.Data }) { Requests = new() };
        }

        Configure(Centre?.Url);
    }

    public FixturePackage Source { get; } = new(
        ("scripts/Main.lua", "function Main() end MetaDataUtil = { ParseMetaData = function() end }"),
        ("scripts/Logic/Net/Network.lua", "Network = { Start = function() end, Unload = function() end }"),
        ("bundles/Shader/Shader/Plain.shader", "shader Plain\n---\n"),
        ("bundles/Shader/Shader/ShaderVariants.shadervariants", "Plain: []"),
        ("bundles/Material/Material/DefaultShaderX.material", "shader: Plain"),
        ("bundles/Material/Material/DefaultUIGray.material", "shader: Plain"),
        ("bundles/UI/Note/Note.txt", "shipped"),
        ("tables/XiaoTieShiMetaData.csv", "ID\n1"));

    public GameCentre? Centre { get; }

    public string Data => Path.Combine(_folder.FullName, "data");

    public string Home => Path.Combine(_folder.FullName, "home");

    private int SpareScripts { get; }

    /// <summary>Each file of a home folder with its checksum; the lines of the list of downloads come in any order.</summary>
    public static string[] Contents(string home) =>
    [
        .. Directory.GetFiles(home, "*", SearchOption.AllDirectories).Order().Select(file =>
            Path.GetRelativePath(home, file) + " " + (file.EndsWith("updateFiles.txt")
                ? string.Join(' ', File.ReadAllLines(file).Order())
                : Convert.ToHexString(MD5.HashData(File.ReadAllBytes(file))))),
    ];

    public static string Copy(string folder, string copy)
    {
        foreach (string file in Directory.GetFiles(folder, "*", SearchOption.AllDirectories))
        {
            WholeFile.Write(Path.Combine(copy, Path.GetRelativePath(folder, file)), File.ReadAllBytes(file));
        }

        return copy;
    }

    public string Packaged(string name) => Path.Combine(Data, "StreamingAssets", name);

    public string Installed(string name) => Path.Combine(Home, "telvan", name);

    public string Served(string name) => Path.Combine(Source.Streaming, name);

    public PipelineRun Start(PlatformKind platform = PlatformKind.Desktop) => new(Data, Home, platform);

    public void StartAndQuit(PlatformKind platform = PlatformKind.Desktop)
    {
        using var run = Start(platform);
        run.Finish();
        Centre?.Requests?.Clear();
    }

    /// <summary>Ships a package that asks that game centre, or none.</summary>
    public void Configure(string? centre)
    {
        Source.Write("builtin/AppConfig.json", Json.Write(new AppConfig
        {
            appVersion = "1.0.0",
            platform = "local",
            language = "English#Chinese",
            isUpdate = centre is not null,
            defaultNet = GameConst.INTERNAL_NET,
            internalNetGameCenterURL = centre ?? "",
        }));
        Ship();
    }

    /// <summary>Changes every script bundle but two. The word is what the scripts say at the end of start-up.</summary>
    public void WriteScripts(string word)
    {
        Source.Write(
            "scripts/Logic/Game.lua",
            $"Game = {{ LoadMetaData = function() Util.SendNotification('Reached', '{word}', '') end }}");
        for (int i = 0; i < SpareScripts; i++)
        {
            Source.Write($"scripts/Spare{i}/Spare.lua", $"-- {word} {new string('x', 20_000)}");
        }
    }

    /// <summary>Gives the changed content to the game centre only.</summary>
    public void Publish() => Source.Build().ThrowIfFaulty();

    /// <summary>Gives the changed content to the player as a new package.</summary>
    public void Ship()
    {
        Publish();
        Copy(Source.Data, Data);
    }

    public void Dispose()
    {
        Centre?.Dispose();
        Source.Dispose();
        _folder.Delete(recursive: true);
    }
}
