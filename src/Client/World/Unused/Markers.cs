using Engine.Content;

namespace Client.World;

// Components for laying a wave out in a scene: a marker's node gives the place, and the marker the other values. Play reads none of them.

public sealed class WaveCommonInfo : Component
{
    public int mapId;
    public string mapResName = "";
    public int mapWidth;
    public int mapHeight;
    public int mapRotation;
    public int transferType;
    public bool monsterServerAI;
    public bool monsterRebornWhenDead;
    public int[] monsterLimits = [];
}

public sealed class BornPointInfo : Component
{
    public int index;
    public float heading;
    public float radius;
}

public sealed class AutoBattlePointInfo : Component
{
    public int index;
}

public sealed class TriggerAreaInfo : Component
{
    public int index;
    public int[] itemIds = [];
}

public sealed class SafeAreaInfo : Component
{
    public int index;
    public int camp;
}

public sealed class TransferPointInfo : Component
{
    public int isToMapOrWave;
    public int mapOrWaveID;
    public int transferDataId;
    public float radius = 2;
    public string transferResName = "";

    /// <summary>Previews a built-in effect as the marker's only child.</summary>
    public void ShowTransfer(string resName)
    {
        Transform.DestroyChildren(immediately: true);
        if (BuiltIn.Load<Template>("ResourcesAB/Prefabs/Effects/" + resName) is { } effect)
        {
            transferResName = resName;
            var preview = effect.Instantiate().Transform;
            preview.SetParent(Transform);
            preview.SetLocalPose(Vector3.Zero, Quaternion.Identity, Vector3.One);
        }
    }
}
