namespace Client.World;

public enum CopyState
{
    WIN,
    LOSE,
    DRAW,
}

/// <summary>How a copy has ended, and what it has brought.</summary>
public sealed class CopyBalance
{
    public CopyState state;
    public int type;
    public int waveID;
    public uint star;
    public uint rank;
    public int myPassTime;
    public int betterPassTime;
    public List<AwardElem> awards = [];
}

public sealed class AwardElem
{
    public int type;
    public int value;
    public int num;
    public bool isGreyIcon;
}
