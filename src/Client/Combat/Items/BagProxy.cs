/*
 * Packs an item use into a C2S_ItemUse message and sends it through BaseProxy. BagCommand supplies
 * the values, with zeros where there is no user or target.
 */
using message;
using Message;
using Net.Message;

namespace Client.Combat;

/// <summary>Asks the server to use an item. The bag itself, and the answer, are the scripts'.</summary>
public sealed class BagProxy() : BaseProxy(NAME)
{
    /// <summary>
    /// Hides the base class's constant of the same name and is the name handed to its constructor.
    /// </summary>
    public new const string NAME = "BagProxy";

    public void SendItemUseMsg(
        long itemGUID, int itemNum, float curPosX, float curPosY, float curPosZ, float curHeading,
        float targetPosX, float targetPosY, float targetPosZ, int targetId)
    {
        Trace("<color=#99FFFF>Send a msg</color>: C2S_ItemUse.");
        SendPocket(new NetMessage(MessageCode.C2S_ItemUse, new C2S_ItemUse
        {
            itemGUID = (ulong)itemGUID,
            itemNum = itemNum,
            curPosX = Rounded(curPosX),
            curPosY = Rounded(curPosY),
            curPosZ = Rounded(curPosZ),
            curHeading = Rounded(curHeading),
            targetPosX = Rounded(targetPosX),
            targetPosY = Rounded(targetPosY),
            targetPosZ = Rounded(targetPosZ),
            targetId = (uint)targetId,
        }));
    }

    /// <summary>
    /// Cuts positions and heading to three decimals: 1.23456 is sent as 1.235.
    /// </summary>
    private static float Rounded(float value) => (float)Math.Round((double)value, 3);
}
