/*
 * Names the sprites that stand for buff states and gives access to the icon sprites and icon
 * template kept by the buff proxy.
 */
using Engine.Content;
using Engine.Rendering;

namespace LuaLayer.Buff;

public static class BuffConst
{
    public const string BUFF = "Buff";
    public const string BUFF_ICON = "BuffIcon";
    public const string SPRITE_GIDDINESS = "buff_xuanyun_001";
    public const string SPRITE_SILENCE = "buff_chenmo_001";
    public const string SPRITE_HP_RECOVERY = "buff_chixujiaxue_001";
    public const string SPRITE_HP_REDUCE = "buff_chixujianxue_001";
    public const string SPRITE_ATK_ADD = "buff_chixujiagong_001";
    public const string SPRITE_ATK_REDUCE = "buff_chixujiangong_001";
    public const string SPRITE_HOLD = "buff_dingshen_001";

    /// <summary>The attribute type under which the blood pool's buff carries what is left in it.</summary>
    public const int CURRENT_BLOOD_POOL_INDEX = 0;
}

[Exported]
public static class BuffUtil
{
    /// <summary>
    /// Gives null while there is no BuffProxy, so a caller must be ready to draw nothing;
    /// GetBuffIconTemplate follows the same rule.
    /// </summary>
    public static Sprite? GetBuffSprite(string spriteName) => ProxyUtil.BuffProxy?.GetBuffIconSprite(spriteName);

    public static Template? GetBuffIconTemplate() => ProxyUtil.BuffProxy?.BuffIconTemplate;
}
