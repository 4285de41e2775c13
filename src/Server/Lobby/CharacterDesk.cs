namespace Server;

/// <summary>Lists, makes and deletes an account's characters, and takes one of them into the game.</summary>
internal sealed class CharacterDesk(ServerOptions options, AccountStore accounts, World world)
{
    private const int MostCharacters = 4;
    private const int CharacterTypes = 4;

    // The client refuses empty client data, and without any it never saves.
    private static readonly byte[] NoClientData = "{}"u8.ToArray();

    public static S2C_GetCharacterList List(Account account)
    {
        var list = new S2C_GetCharacterList();
        list.characterInfo.AddRange(account.Characters.Select(character => CharacterRecords.Listed(account, character)));
        return list;
    }

    public S2C_SyncTime TimeMessage() => new()
    {
        serverTime = (ulong)options.Clock.GetUtcNow().ToUnixTimeMilliseconds(),
        timeZone = "GMT+8",
        serverOpenTime = (ulong)accounts.OpenedAt.ToUnixTimeMilliseconds(),
    };

    public async Task<S2C_CreateCharacter> CreateAsync(Session session, C2S_CreateCharacter request)
    {
        string name = request.characterName ?? "";
        var refusal = session switch
        {
            { Player: not null } => ErrorId.NotAllowedNow,
            { Account.Characters.Count: >= MostCharacters } => ErrorId.TooManyCharacters,
            _ when request.characterType is < 1 or > CharacterTypes => ErrorId.InvalidCharacterType,
            _ when Names.CheckCharacterName(name) is not ErrorId.None and var fault => fault,
            _ => accounts.IsNameTaken(name) ? ErrorId.NameTaken : ErrorId.None,
        };
        if (refusal != ErrorId.None)
        {
            return new() { error = refusal.ToRecord() };
        }

        return await accounts.AddCharacterAsync(session.Account, name, (int)request.characterType) is { } character
            ? new() { characterInfo = CharacterRecords.Listed(session.Account, character) }
            : new() { error = ErrorId.ServerFault.ToRecord() };
    }

    public async Task<S2C_DeleteCharacter> DeleteAsync(Session session, ulong guid)
    {
        var result = Choose(session, guid, out var character);
        if (character is not null && !await accounts.RemoveCharacterAsync(session.Account, character))
        {
            result = ErrorId.ServerFault;
        }

        return new() { error = result.ToRecord(), characterGUID = guid };
    }

    public void Enter(Link link, Session session, ulong guid)
    {
        link.Send(new S2C_EnterGame { error = Choose(session, guid, out var character).ToRecord() });
        if (character is null)
        {
            return;
        }

        character.LastLogin = options.Clock.GetUtcNow();
        session.Player = world.Join(character);

        // Not earlier: the client's clock jumps with it, which would end its time limit for the login at once.
        if (!session.KnowsTheTime)
        {
            session.KnowsTheTime = true;
            link.Send(TimeMessage());
        }

        object[] data =
        [
            new S2C_CharacterInfoBegin(),
            new S2C_CharacterBasicInfo { basicInfo = CharacterRecords.Own(session.Account, session.Player) },
            new S2C_CharacterPetInfo(),
            new S2C_CharacterEquipInfo(),
            new S2C_CharacterBagInfo(),
            new S2C_CharacterCycleInfo(),
            new S2C_CharacterCopyInfo(),
            new S2C_CharacterQuestInfo(),
            new S2C_CharacterSkillInfo(),
            new S2C_CharacterClientInfo { datas = character.ClientData ?? NoClientData },
            new S2C_CharacterInfoEnd(),
        ];
        Array.ForEach(data, link.Send);
    }

    /// <summary>The bytes are the client's own affair and go back to it as they came.</summary>
    public Task SaveClientDataAsync(Session session, byte[]? data)
    {
        if (session.Player is null || data is null or [])
        {
            return Task.CompletedTask;
        }

        session.Player.Character.ClientData = data;
        return accounts.SaveAsync(session.Account);
    }

    private static ErrorId Choose(Session session, ulong guid, out Character? character)
    {
        character = session.Player is null ? session.Account.Characters.Find(own => own.Guid == guid) : null;
        return session.Player is not null ? ErrorId.NotAllowedNow : character is null ? ErrorId.NoSuchCharacter : ErrorId.None;
    }
}
