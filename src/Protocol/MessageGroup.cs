/*
 * Splits the message codes into blocks of 0x200, so that a group can be read from a code by
 * masking alone. Each first code must therefore be a multiple of 0x200.
 */
namespace Message;

/// <summary>The first code of each group; a message's code is that plus its position in the group.</summary>
public static class MessageGroup
{
    public const short MSG_SERVER = 0x200;
    public const short MSG_ITC = 0x400;
    public const short MSG_LOGIN = 0x600;
    public const short MSG_PLAYER = 0x800;
    public const short MSG_MOVE = 0xA00;
    public const short MSG_MAP = 0xC00;
    public const short MSG_CHAT = 0xE00;
    public const short MSG_SKILL = 0x1000;
    public const short MSG_ITEM = 0x1200;
    public const short MSG_QUEST = 0x1400;
    public const short MSG_MAIL = 0x1600;
    public const short MSG_MALL = 0x1800;
    public const short MSG_ARENA = 0x1A00;
    public const short MSG_BUDDY = 0x1C00;
    public const short MSG_BROADCAST = 0x1E00;
    public const short MSG_TEAM = 0x2000;
    public const short MSG_VIP = 0x2200;
    public const short MSG_FACTION = 0x2400;
    public const short MSG_MARRIAGE = 0x2600;
    public const short MSG_TEST = 0x7E00;
}

public static class MessageUtils
{
    /// <summary>
    /// Drops the low nine bits, the position from 0 to 511: 0x1205 gives 0x1200, MSG_ITEM. Codes
    /// from 0 to 0x1FF give 0, which no group uses.
    /// </summary>
    public static short getGroup(short code) => (short)(code & 0x7E00);
}
