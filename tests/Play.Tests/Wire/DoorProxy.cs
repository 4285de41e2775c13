/*
 * Answers the server's login messages by itself, so that a test only has to call LogIn. Each reply
 * that reaches HandleMessage sets off the next step: the welcome leads to a ConnectGateway
 * request, its answer to a second connection at the gateway, and there the same exchange leads on
 * to the character list and into the game. The session key and the character carry over from one
 * connection to the next.
 */
using message;
using Protocol;
using SimpleNetwork;

namespace Play.Tests.Wire;

/// <summary>Plays the scripts' part of logging in, so that the compiled layer can be tested without content.</summary>
internal sealed class DoorProxy() : BaseProxy("DoorProxy")
{
    public const string Account = "ann";

    private string? _sessionKey;

    public S2C_CharacterBasicInfo? Character { get; private set; }

    private static NetworkManager Network => ManagerUtil.NetworkManager!;

    public static void Send(object request)
    {
        var buffer = new ByteBuffer();
        buffer.WriteBuffer(NetworkManager.SetMessage(request));
        Network.SendMessage(MessageCatalog.CodeOf(request.GetType()), buffer);
    }

    public static void ChangeSection(int section) => AppFacade.Instance.SendNotification(NotiConst.GAME_MAIN, section, "ChangeGameState");

    /// <summary>
    /// Both fields must be empty before the connection opens: an old key would go out with the
    /// first request, and an old character would keep the list from being asked for.
    /// </summary>
    public void LogIn(int port)
    {
        (_sessionKey, Character) = (null, null);
        ChangeSection(GameStateSection.LoginSection);
        Network.ConnectNet((int)ServerType.LOGIN_TYPE, "127.0.0.1", port);
    }

    public override void HandleMessage(int msgCode, object? msgData)
    {
        switch (msgData)
        {
            case S2C_WelcomeConnect welcome:
                Network.EnableCrypt(welcome.key);
                Network.SetServerDebug(welcome.isDebug != 0);
                Send(new C2S_ConnectGateway { account = Account, sessionKey = _sessionKey ?? "secret" });
                break;
            // The order of the three ConnectGateway cases matters: a refusal first, then an answer
            // with exactly three parameters, which names the gateway, and last the gateway's own
            // confirmation.
            case S2C_ConnectGateway { error.id: not 0 }:
                ChangeSection(GameStateSection.KickedOutLogoutSection);
                break;
            case S2C_ConnectGateway { error.errParams: [var host, var port, var key] }:
                _sessionKey = key;
                ChangeSection(GameStateSection.GatewaySection);
                Network.ConnectNet((int)ServerType.GATEWAY_TYPE, host, int.Parse(port));
                break;
            // Once a character is known, as after a reconnect, the confirmation matches no case
            // and nothing is sent.
            case S2C_ConnectGateway when Character is null:
                Send(new C2S_GetCharacterList());
                break;
            case S2C_GetCharacterList { characterInfo: [] }:
                ChangeSection(GameStateSection.SelChaMenuSection);
                Send(new C2S_CreateCharacter { characterName = "Ann", characterType = 2 });
                break;
            case S2C_GetCharacterList { characterInfo: [var known] }:
                Enter(known);
                break;
            case S2C_CreateCharacter created:
                Enter(created.characterInfo!);
                break;
            case S2C_CharacterBasicInfo info:
                Character = info;
                break;
        }
    }

    /// <summary>
    /// Attributes, PK state and transfers have no case in HandleMessage: they are registered here
    /// only to be taken and dropped.
    /// </summary>
    protected override void InitMsgCodeToProtoMap()
    {
        Type[] records =
        [
            typeof(S2C_WelcomeConnect), typeof(S2C_ConnectGateway), typeof(S2C_GetCharacterList), typeof(S2C_CreateCharacter),

            // The first model to claim a code gets it. The real ones would ask for tables and a body.
            typeof(S2C_CharacterBasicInfo), typeof(S2C_AttributeChanged), typeof(S2C_PkStateUpdate), typeof(S2C_TransferMap),
        ];
        Array.ForEach(records, record => RegisterProto(MessageCatalog.CodeOf(record), record));
    }

    private static void Enter(XCharacterInfo character)
    {
        ChangeSection(GameStateSection.EnterGameSection);
        Send(new C2S_EnterGame { characterGUID = character.characterGUID });
    }
}
