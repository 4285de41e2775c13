using System.Diagnostics.CodeAnalysis;
using Engine.Timelines;

namespace Client.World;

public static class CutsceneConst
{
    public const string CUTSCENE = "Cutscene";

    /// <summary>The group of the story's cutscenes.</summary>
    public const string CUTSCENE_PIAN_ZHANG = "Cutscene_pianzhang";
}

/// <summary>What is playing now.</summary>
public enum CutsceneState
{
    NONE,
    NORMAL,
    MORPH,
}

public enum CutsceneType
{
    NONE,

    /// <summary>A piece of the story: it takes the whole screen, can be skipped, and is destroyed at its end.</summary>
    NORMAL,

    /// <summary>The transformation: it plays where the local player stands, and is kept for the next time.</summary>
    MORPH,
}

/// <summary>The cutscene that plays, and those that wait in the scene for a transformation.</summary>
public sealed class CutsceneProxy() : BaseProxy(NAME)
{
    public new const string NAME = "CutsceneProxy";

    private readonly Dictionary<string, Timeline> _cutscenes = [];

    /// <summary>A level script has started the cutscene, and hears of its end in place of the scripts.</summary>
    public bool IsStateMachineIn { get; set; }

    public Timeline? Cutscene { get => field.Alive(); set; }

    /// <summary>A tap may skip the cutscene.</summary>
    public bool IsListen { get; set; }

    public Action? StopCutsceneCallBack { get; set; }

    public Timeline? MorphCutscene { get => field.Alive(); set; }

    public CutsceneState CutsceneState { get; set; }

    /// <summary>While a scene is torn down, the end of a cutscene brings nothing back and lets no story go on.</summary>
    internal bool IsSceneEnding { get; set; }

    internal LatestLoads<CutsceneType> Loads { get; } = new();

    public void AddCutscene(string cutsceneName, Timeline cutscene)
    {
        if (!_cutscenes.TryAdd(cutsceneName, cutscene))
        {
            LogManager.LogAlert("The cutscene is already existed. cutsceneName:" + cutsceneName);
        }
    }

    public bool GetCutscene(string cutsceneName, [NotNullWhen(true)] out Timeline? cutscene) => _cutscenes.TryGetValue(cutsceneName, out cutscene);

    public int GetCutsceneCount() => _cutscenes.Count;

    public void ClearCutscene() => _cutscenes.Clear();

    public override void OnClear()
    {
        ClearCutscene();
        IsStateMachineIn = IsListen = false;
        (Cutscene, StopCutsceneCallBack, MorphCutscene, CutsceneState) = (null, null, null, CutsceneState.NONE);
        Loads.CancelAll();
    }
}
