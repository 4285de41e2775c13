namespace Server;

/// <summary>The final fighting values of one creature.</summary>
internal sealed class Attributes : IAttributes
{
    private static readonly AttributeType[] Types = Enum.GetValues<AttributeType>();

    private readonly float[] _values = new float[Types.Length];

    public float this[AttributeType type]
    {
        get => _values[(int)type];
        set => _values[(int)type] = value;
    }

    /// <summary>What a hero's class, level and gear come to, at full health. A mount adds its share only while it is ridden.</summary>
    public static Attributes Of(Hero hero, GameContent content, Item? ridden = null)
    {
        var (role, sum) = (content.Row<RoleMetaData>(hero.Class), new Attributes());
        foreach (var (type, _) in role.csAttribute ?? [])
        {
            sum._values[type] = Inborn(role, type, hero.Level);
        }

        foreach (var item in hero.Items.Where(item => item.IsWorn && (!item.IsMount || item == ridden)))
        {
            foreach (var (type, value) in item.Row.addAttribute ?? [])
            {
                sum._values[type] += value;
            }
        }

        sum[AttributeType.CUR_HP] = sum[AttributeType.MAX_HP];
        return sum;
    }

    /// <summary>In the tutorial a client fights with these, whatever the hero's own are.</summary>
    public static Attributes InTutorial(Hero hero, GameContent content)
    {
        var lent = new Attributes();
        foreach (var (type, value) in content.Row<RoleMetaData>(hero.Class).ydAttribute ?? [])
        {
            lent._values[type] = value;
        }

        return lent;
    }

    /// <summary>A monster's, once these levels have made it as much stronger as a hero. All classes grow alike, so the first one's row serves.</summary>
    public Attributes Grown(int from, int to, GameContent content)
    {
        var role = content.Rows<RoleMetaData>()[0];
        foreach (var (type, _) in role.czAttribute ?? [])
        {
            _values[type] *= Inborn(role, type, to) / Inborn(role, type, from);
        }

        this[AttributeType.CUR_HP] = this[AttributeType.MAX_HP];
        return this;
    }

    public float GetAttributeFinalValueByType(AttributeType attributeType) => this[attributeType];

    /// <summary>All of them when none is named.</summary>
    public IEnumerable<XAttributeInfo> ToRecords(params AttributeType[] types) =>
        (types.Length > 0 ? types : Types).Select(type => new XAttributeInfo { attrType = (uint)type, attrValue = this[type] });

    private static float Inborn(RoleMetaData role, int type, int level) =>
        (role.csAttribute?.GetValueOrDefault(type) ?? 0) + ((level - 1) * (role.czAttribute?.GetValueOrDefault(type) ?? 0));
}
