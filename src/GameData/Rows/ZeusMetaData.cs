/*
 * A plain record without logic or checks; numbers left unset read as 0, and the three texts may be
 * null.
 */
namespace StaticData;

/// <summary>A recharge offer. Only scripts read it.</summary>
public sealed class ZeusMetaData
{
    public int position;
    public int zeusType;
    public string? p_id;
    public float needHera;
    public string? zeusIcon;
    public string? firstBrizo;
    public int zhengChangHuoDe;
    public int shouCiZengSong;
    public int feiShouCiZengSong;
    public int RewardID;
    public int isNaRuShouChong;
}
