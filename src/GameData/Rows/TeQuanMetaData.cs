/*
 * A plain record of one privilege, with public fields and no logic or checks; numbers start at 0,
 * while the name and the attribute map may be null.
 */
namespace StaticData;

/// <summary>A privilege. Only scripts read it.</summary>
public sealed class TeQuanMetaData
{
    public int teQuanID;
    public string? name;
    public int teQuanGroupID;
    public int chenHao;
    public int expUp;
    public int fuHuo;
    public float jieBiao;
    public int bangYuan;
    public int huoYue;
    public Dictionary<int, int>? addAttribute;
    public int brizoBiWuNum;
    public bool MopUp;
    public int free;
    public float zuoQiAdd;
    public float chiBangAdd;
    public float baoShiAdd;
}
