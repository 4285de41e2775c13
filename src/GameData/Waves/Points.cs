namespace GameData;

/// <summary>Where a player is put who arrives without a place of their own.</summary>
public sealed class BornPoint
{
    public int index;
    public CommonPoint position;
    public float heading;
    public float radius;
}

/// <summary>A point of the route for automatic battle; <see cref="index"/> counts from 1.</summary>
public sealed class AutoBattlePoint
{
    public int index;
    public CommonPoint position;
}

public sealed class MonsterPoint
{
    public int monsterDataId;
    public CommonPoint position;
    public float heading;

    /// <summary>In seconds.</summary>
    public float bornDelay;
    public int monsterNum;
    public float radius;

    /// <summary>The index of the trigger area that releases the point; below 1 for none.</summary>
    public int triggerAreaID;
}

public sealed class NPCPoint
{
    public int npcDataId;
    public CommonPoint position;
    public float heading;
}

/// <summary>A circle that takes who walks into it to another map.</summary>
public sealed class TransferPoint(float radius)
{
    public int isToMapOrWave;

    /// <summary>The copy that it leads to.</summary>
    public int mapOrWaveID;
    public int transferDataId;

    /// <summary>The template of its effect.</summary>
    public string transferResName = "";
    public float radius = radius;
    public CommonPoint position;

    private const float Tiny = 0.001f;

    private float _radiusSquared;

    public float GetRadiusSQR() =>
        MathF.Abs(radius) < Tiny ? 0 : MathF.Abs(_radiusSquared) < Tiny ? _radiusSquared = radius * radius : _radiusSquared;
}
