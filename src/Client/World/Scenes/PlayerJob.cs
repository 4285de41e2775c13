namespace Client.World;

/// <summary>The character classes, each with the word that names its resources.</summary>
public enum PlayerJob
{
    NONE,

    [StringValue("YuLong")]
    YU_LONG,

    [StringValue("FengYu")]
    FENG_YU,

    [StringValue("HuSha")]
    HU_SHA,

    [StringValue("XuanLing")]
    XUAN_LING,
}
