using Engine.Physics;
using Engine.Rendering;

namespace Client.World;

/// <summary>The map that the local player is on: which copy, line and wave, its countdowns and how far it has been played.</summary>
[Exported]
public sealed partial class MapProxy() : BaseProxy(NAME)
{
    public new const string NAME = "MapProxy";

    private CopyMetaData? _copyMetaData;
    private Node? _navMeshGO;
    private MeshCollider[]? _navMeshColliders;

    /// <summary>The copy's id × 65536 + the line.</summary>
    public int MapID { get; private set; }

    public int MapLine { get; private set; }

    public int CopyMetaID { get; private set; }

    public int WaveID { get; private set; }

    /// <summary>The wave with which the copy was entered.</summary>
    public int FirstWaveID { get; private set; }

    public Wave? Wave { get; private set; }

    public WaveMetaData? CurWaveMetaData { get; private set; }

    public CopyMetaData? CurCopyMetaData => CopyRow("_copyMetaData is null.");

    /// <summary>A <see cref="CopyType"/> as its number.</summary>
    public int CurCopyType => CopyRow("CurCopyType failed. _copyMetaData is null.")?.copyType ?? 0;

    /// <summary>The wave's music, as "group/name".</summary>
    public string? BGMID
    {
        get
        {
            if (CurWaveMetaData is null)
            {
                LogManager.LogError("_waveMetaData is null.");
            }

            return CurWaveMetaData?.BgID;
        }
    }

    /// <summary>When a single copy began, in milliseconds of the server's clock.</summary>
    public long CopyStartTime { get; private set; }

    /// <summary>Seconds left; 0 without a countdown.</summary>
    public float CopyChallengeTime { get; set => field = MathF.Max(0, value); }

    /// <inheritdoc cref="CopyChallengeTime"/>
    public float WaveChallengeTime { get; set => field = MathF.Max(0, value); }

    public bool IsLimitTimeMode { get; private set; }

    public bool IsCopyStart { get; set; }

    /// <summary>The server has ended the copy.</summary>
    public bool IsCopyEnd { get; private set; }

    /// <summary>The client has reported the wave's end.</summary>
    public bool IsWaveEnd { get; private set; }

    public bool IsShowGameOver { get; private set; }

    /// <summary>A level script runs the copy, and only it may end it.</summary>
    public bool IsLevelScriptIn { get; set; }

    public bool LastRideState { get; set; }

    /// <summary>The ground on which projected shadows fall.</summary>
    public MeshTree? MeshTreeBase { get; set; }

    public Transform? MeshTF { get; set; }

    public Node? NavMeshGO
    {
        set => (_navMeshGO, _navMeshColliders) = (value, null);
    }

    /// <summary>The colliders of the walkable ground, looked up once for each map.</summary>
    public MeshCollider[]? NavMeshColliders
    {
        get => _navMeshColliders ??= FindNavMeshColliders();
        set => _navMeshColliders = value;
    }

    public void SingleCopyStart() => CopyStartTime = ServerDateTime.GetTimeMillis();

    public override void OnClear()
    {
        (MapID, MapLine, CopyMetaID, WaveID, FirstWaveID) = (0, 0, 0, 0, 0);
        (Wave, _copyMetaData, CurWaveMetaData) = (null, null, null);
        (CopyChallengeTime, WaveChallengeTime, CopyStartTime) = (0, 0, 0);
        LastRideState = IsLimitTimeMode = IsCopyEnd = IsWaveEnd = IsCopyStart = IsShowGameOver = false;
        TimerUtil.Remove(ref _deferredTransferTimer);
        _awaitsLoadingPanel = false;
    }

    private CopyMetaData? CopyRow(string error)
    {
        if (_copyMetaData is null)
        {
            LogManager.LogError(error);
        }

        return _copyMetaData;
    }

    private MeshCollider[]? FindNavMeshColliders()
    {
        if (_navMeshGO.Alive() is not { } ground)
        {
            LogManager.LogError("_navMeshGO is null. _copyMetaID:" + CopyMetaID);
            return null;
        }

        if (ground.GetComponentsInChildren<MeshCollider>() is [_, ..] found)
        {
            return [.. found];
        }

        LogManager.LogError("_navMeshColliders is null. _navMeshGO:" + ground.Name);
        return null;
    }
}
