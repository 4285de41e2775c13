using System.Text;
using message;
using Message;
using Net.Message;

namespace Client.Flow;

public sealed partial class GameMainProxy
{
    /// <summary>From the character's entry until the return to the login or to the choice of characters.</summary>
    public ClientData? ClientData { get; private set; }

    /// <summary>Sends the whole object; the server returns the last one at the next entry.</summary>
    public void SendSaveClientDataMsg()
    {
        if (ClientData is null)
        {
            LogManager.LogError("_clientData is null.");
            return;
        }

        SendPocket(new NetMessage(MessageCode.C2S_SaveClientData, new C2S_SaveClientData { datas = ClientData.ToBytes() }));
        LogManager.LogDebug("<color=#99FFFF>Send a msg</color>: C2S_SaveClientData.");
    }

    /// <summary>Stores the body of a script's notification in one field of the client data, and saves.</summary>
    internal void SaveKeys(object? body, string errorWithoutKeys, Action<ClientData, string> store)
    {
        if (body is not string keys)
        {
            LogManager.LogError(errorWithoutKeys);
        }
        else if (ClientData is null)
        {
            LogManager.LogError("clientData is null.");
        }
        else
        {
            store(ClientData, keys);
            SendSaveClientDataMsg();
        }
    }

    private void OnCharacterClientInfo(S2C_CharacterClientInfo record)
    {
        string text = Encoding.UTF8.GetString(record.datas ?? []);
        if (text.Length == 0)
        {
            LogManager.LogError("str is null or empty.");
            return;
        }

        if (ClientData.Parse(text) is not { } data)
        {
            LogManager.LogError("clientData is null. str:" + text);
            return;
        }

        ClientData = data;
        Trace("<color=#99FFFF>Receive a msg</color>:  <color=#7FFF00>S2C_CharacterClientInfo</color>.", "OnCharacterClientInfo");
        Facade.SendNotificationToLua(NotiConst.GUIDE, data.completedGuideKeys, "InitCompletedGuideKeys");
        Facade.SendNotificationToLua(NotiConst.WORLD_BOSS, data.worldBossAttentionKeys, "InitWorldBossAttention");
        Facade.SendNotificationToLua("Social", data.shieldGuidKeys, "InitShieldGuids");
    }
}
