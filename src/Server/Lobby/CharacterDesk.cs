/*
 * Answers an admitted session's requests about its characters, reading the account's heroes and
 * moving one of them into or out of the world. Creating, deleting and entering report failure
 * through the error record of their answer, where no record means success. Choose decides whether
 * a hero may be used, and WaitingFor settles what becomes of a hero still standing in the world
 * from an earlier login. Saves are awaited, so state checked before one may have changed after it.
 */
namespace Server;

/// <summary>Lists, makes and deletes an account's characters, and takes one of them into the game.</summary>
internal sealed class CharacterDesk(ServerOptions options, AccountStore accounts, World world)
{
    private const int MostCharacters = 4;
    private const int CharacterTypes = 4;

    public static S2C_GetCharacterList List(Account account) =>
        new S2C_GetCharacterList().With(list => list.characterInfo, account.Heroes.Select(HeroRecords.Listed));

    public S2C_SyncTime TimeMessage() => new()
    {
        serverTime = (ulong)options.Clock.GetUtcNow().ToUnixTimeMilliseconds(),
        timeZone = "GMT+8",
        serverOpenTime = (ulong)accounts.OpenedAt.ToUnixTimeMilliseconds(),
    };

    public async Task<S2C_CreateCharacter> CreateAsync(Session session, C2S_CreateCharacter request)
    {
        string name = request.characterName ?? "";
        // The first matching arm wins: a bad name with type 5 yields InvalidCharacterType, and the
        // name is looked up among existing ones only once it is well formed.
        var refusal = session switch
        {
            { Player: not null } => ErrorId.NotAllowedNow,
            { Account.Heroes.Count: >= MostCharacters } => ErrorId.TooManyCharacters,
            _ when request.characterType is < 1 or > CharacterTypes => ErrorId.InvalidCharacterType,
            _ when Names.CheckCharacterName(name) is not ErrorId.None and var fault => fault,
            _ => accounts.IsNameTaken(name) || TravellerNames.IsReserved(name) ? ErrorId.NameTaken : ErrorId.None,
        };
        if (refusal != ErrorId.None)
        {
            return new() { error = refusal.ToRecord() };
        }

        return await accounts.AddHeroAsync(session.Account, name, (int)request.characterType, world.Nursery.Outfit) is { } hero
            ? new() { characterInfo = HeroRecords.Listed(hero) }
            : new() { error = ErrorId.CannotSave.ToRecord() };
    }

    public async Task<S2C_DeleteCharacter> DeleteAsync(Session session, ulong guid)
    {
        // Choose looks only at Player, so a waiting hero would pass it and be deleted while still
        // in the world; it has to quit first.
        if (session.Waiting?.Hero.Guid == guid)
        {
            WaitingFor(session, hero: null);
        }

        var result = Choose(session, guid, out var character);
        if (character is not null && !await accounts.RemoveHeroAsync(character))
        {
            result = ErrorId.CannotSave;
        }

        return new() { error = result.ToRecord(), characterGUID = guid };
    }

    public async Task EnterAsync(Link link, Session session, ulong guid)
    {
        var result = Choose(session, guid, out var hero);
        if (hero is not null)
        {
            // Nobody enters while nothing can be saved.
            hero.LastLogin = options.Clock.GetUtcNow();
            // Other work runs during the save and may have deleted the hero or put the session
            // into play, hence the second Choose.
            result = await world.Database.SaveAsync(hero) ? Choose(session, guid, out hero) : ErrorId.CannotSave;
        }

        // The session may also have lost this link meanwhile. Result is then still None, which
        // would turn into no record and read as success, so UnknownSession replaces it.
        if (result != ErrorId.None || session.Link != link)
        {
            link.Send(new S2C_EnterGame { error = (result == ErrorId.None ? ErrorId.UnknownSession : result).ToRecord() });
            return;
        }

        var player = session.Player = WaitingFor(session, hero) ?? world.Enter(hero!);
        player.Link = link;
        player.Send(new S2C_EnterGame());

        // Not earlier: the client's clock jumps with it, which would end its time limit for the login at once.
        if (!session.KnowsTheTime)
        {
            session.KnowsTheTime = true;
            player.Send(TimeMessage());
        }

        player.Send(new S2C_CharacterInfoBegin());
        player.Send(new S2C_CharacterBasicInfo { basicInfo = HeroRecords.Own(player) });
        player.SendAttributes();
        player.Send(ClientData.Of(player.Hero));
        world.Events.RaiseBriefing(player);
        player.Send(new S2C_CharacterInfoEnd());
        player.Flush();
    }

    // One that is not wanted leaves the game.
    private Player? WaitingFor(Session session, Hero? hero)
    {
        var waiting = session.Waiting;
        session.Waiting = null;
        // With a null hero this holds for whoever waits, which is how DeleteAsync sends its hero
        // out of the game.
        if (waiting is not null && waiting.Hero != hero)
        {
            world.Quit(waiting);
            return null;
        }

        waiting?.World.Travel.BeginAgain(waiting);
        return waiting;
    }

    private static ErrorId Choose(Session session, ulong guid, out Hero? hero)
    {
        // Hero is non-null exactly when the result is None, so callers may test either one.
        hero = session.Player is null ? session.Account.Heroes.Find(own => own.Guid == guid && !own.IsDeleted) : null;
        return session.Player is not null ? ErrorId.NotAllowedNow : hero is null ? ErrorId.NoSuchCharacter : ErrorId.None;
    }
}
