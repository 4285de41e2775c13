/*
 * Tests accounts and characters through real logins to a local server, and how the server treats
 * its database file. VerdictAsync gives just the result of a login, while LogInAsync yields a
 * client that can go on to create, list, delete or enter with characters. Calling Start again in a
 * test restarts the server on the same folder, so what is checked afterwards must have come from
 * disk.
 */
using message;
using Microsoft.Data.Sqlite;
using Protocol;
using Server;
using static SQLitePCL.raw;

namespace Play.Tests.Servers;

public sealed class AccountTests : ServerFixture
{
    /// <summary>
    /// Account names ignore case and passwords do not. The last row is a new account, refused for
    /// its empty password.
    /// </summary>
    [Theory]
    [InlineData("ANN", "right", ErrorId.None)]
    [InlineData("ann", "Right", ErrorId.WrongPassword)]
    [InlineData("../ann", "right", ErrorId.InvalidAccountName)]
    [InlineData("", "right", ErrorId.InvalidAccountName)]
    [InlineData("bo", "", ErrorId.InvalidPassword)]
    public async Task The_first_login_makes_the_account_and_fixes_its_password(string account, string password, ErrorId expected)
    {
        Assert.Equal(ErrorId.None, await VerdictAsync("ann", "right"));
        Start(options => options);

        Assert.Equal(expected, await VerdictAsync(account, password));
        // The server has to let go of the file before it is read here.
        Server.Dispose();
        Assert.DoesNotContain("right", File.ReadAllText(Path.Combine(Folder, SqliteFile.Name)));
    }

    [Fact]
    public async Task Of_many_who_claim_a_new_name_at_once_one_gets_it()
    {
        // Costlier password hashing lengthens each login, so the four claims overlap.
        Start(options => options with { PasswordIterations = 20_000 });
        var verdicts = await Task.WhenAll(Enumerable.Range(0, 4).Select(i => VerdictAsync("ann", $"password {i}")));
        Assert.Single(verdicts, ErrorId.None);
    }

    [Fact]
    public async Task Five_wrong_passwords_earn_a_pause_and_the_switch_refuses_everybody()
    {
        await VerdictAsync("ann", "right");
        for (int i = 0; i < 5; i++)
        {
            Assert.Equal(ErrorId.WrongPassword, await VerdictAsync("ann", "guess"));
        }

        // Even the right password is refused during the pause, so a guesser learns nothing from
        // the answer.
        Assert.Equal(ErrorId.TooManyAttempts, await VerdictAsync("ann", "right"));
        Pass(TimeSpan.FromSeconds(30));
        Assert.Equal(ErrorId.None, await VerdictAsync("ann", "right"));

        Server.Switches.RefuseLogin = true;
        Assert.Equal(ErrorId.LoginRefused, await VerdictAsync("ann", "right"));
    }

    /// <summary>
    /// The first row has a character outside the basic plane and is accepted. "lin qiao" and "林樵"
    /// are taken although no player here made them. "thirteen long" has 13 characters, one row
    /// hides a zero-width space inside "taken", and types 0 and 5 lie just outside the accepted
    /// ones.
    /// </summary>
    [Theory]
    [InlineData("灯河 𠮷", 4, ErrorId.None)]
    [InlineData("TAKEN", 1, ErrorId.NameTaken)]
    [InlineData("lin qiao", 1, ErrorId.NameTaken)]
    [InlineData("林樵", 1, ErrorId.NameTaken)]
    [InlineData(" ", 1, ErrorId.NameEmpty)]
    [InlineData("thirteen long", 1, ErrorId.NameTooLong)]
    [InlineData("a|b", 1, ErrorId.NameInvalid)]
    [InlineData("<b>", 1, ErrorId.NameInvalid)]
    [InlineData("ta\u200Bken", 1, ErrorId.NameInvalid)]
    [InlineData("Bo", 0, ErrorId.InvalidCharacterType)]
    [InlineData("Bo", 5, ErrorId.InvalidCharacterType)]
    public async Task A_character_needs_a_free_and_harmless_name_and_a_class(string name, uint type, ErrorId expected)
    {
        // Another account owns "Taken", so names must be unique across the whole server.
        await (await LogInAsync("ann")).CreateAsync("Taken");
        var answer = await (await LogInAsync("bo")).CreateAsync(name, type);
        // A missing error counts as 0, which is None, and a character must be returned exactly
        // when there is no error.
        Assert.Equal((expected, expected == ErrorId.None), ((ErrorId)(answer.error?.id ?? 0), answer.characterInfo is not null));
    }

    [Fact]
    public async Task A_deleted_character_frees_its_slot_and_name_but_never_its_guid()
    {
        // The server's id sits above bit 50 and the count of characters below it, starting at 1.
        const ulong First = (9UL << 50) + 1;
        Start(options => options with { ServerId = 9 });
        var ann = await LogInAsync("ann");
        foreach (string name in new[] { "A", "B", "C", "D" })
        {
            await ann.CreateAsync(name);
        }

        Assert.Equal((int)ErrorId.TooManyCharacters, (await ann.CreateAsync("E")).error!.id);
        // First + 3 is "D", the fourth character made.
        Assert.Null((await ann.AskAsync<S2C_DeleteCharacter>(new C2S_DeleteCharacter { characterGUID = First + 3 })).error);

        // After the restart the count must still know of the deleted guid: the new "D" gets First
        // + 4, and First + 3 stays unused.
        Start(options => options with { ServerId = 9 });
        ann = await LogInAsync("ann");
        await ann.CreateAsync("D");
        var list = await ann.AskAsync<S2C_GetCharacterList>(new C2S_GetCharacterList());
        Assert.Equal([First, First + 1, First + 2, First + 4], list.characterInfo.Select(character => character.characterGUID));
    }

    [Fact]
    public async Task Nobody_enters_with_or_deletes_the_character_of_another()
    {
        ulong guid = (await (await LogInAsync("ann")).CreateAsync("Ann")).characterInfo!.characterGUID;
        var bo = await LogInAsync("bo");

        var entry = await bo.AskAsync<S2C_EnterGame>(new C2S_EnterGame { characterGUID = guid });
        var deletion = await bo.AskAsync<S2C_DeleteCharacter>(new C2S_DeleteCharacter { characterGUID = guid });

        // The answer is the same as for a guid that does not exist, so it does not reveal another
        // player's character.
        Assert.All([entry.error, deletion.error], error => Assert.Equal((int)ErrorId.NoSuchCharacter, error!.id));
    }

    [Fact]
    public async Task A_character_that_cannot_be_saved_is_not_made()
    {
        // Silences the report of the save failure that is caused on purpose below.
        Start(options => options with { Report = _ => { } });
        var ann = await LogInAsync("ann");
        Server.Switches.IsDiskFull = true;

        Assert.Equal((int)ErrorId.CannotSave, (await ann.CreateAsync("Ann")).error!.id);

        Server.Switches.IsDiskFull = false;
        Assert.Null((await ann.CreateAsync("Ann")).error);
        // Exactly one entry shows that the failed attempt left nothing behind in memory or on
        // disk.
        Assert.Single((await ann.AskAsync<S2C_GetCharacterList>(new C2S_GetCharacterList())).characterInfo);
    }

    [Fact]
    public async Task A_database_that_is_in_use_damaged_or_empty_stops_the_start_by_its_name()
    {
        await LogInAsync("ann");
        // The first server is still running on this folder, so a second one must not open its
        // database.
        Assert.Throws<IOException>(() => new LocalServer(Server.Options));

        Server.Dispose();
        string path = Path.Combine(Folder, SqliteFile.Name);
        byte[] whole = File.ReadAllBytes(path);
        byte[] spoiled = [.. whole];
        // Overwrites bytes 4096 to 8191 and leaves the file's header intact, so the damage shows
        // only when the content is checked. The second variant pushes the header away from the
        // start, and the third is an empty file, which must not pass for a new world.
        spoiled.AsSpan(4096, 4096).Fill(0xEE);
        byte[] strange = [.. "This is no database."u8, .. whole];
        Assert.All([spoiled, strange, []], bytes =>
        {
            File.WriteAllBytes(path, bytes);
            Assert.StartsWith($"{path} cannot be used: ", Assert.Throws<InvalidDataException>(() => Start(options => options)).Message);
        });
    }

    [Theory]
    [InlineData(SQLITE_CORRUPT, true)]
    [InlineData(SQLITE_NOTADB, true)]
    [InlineData(SQLITE_FULL, false)]
    [InlineData(SQLITE_BUSY, false)]
    [InlineData(SQLITE_IOERR, false)]
    [InlineData(SQLITE_CANTOPEN, false)]
    [InlineData(SQLITE_READONLY, false)]
    [InlineData(SQLITE_NOMEM, false)]
    public void Only_what_the_file_itself_shows_is_damage_and_nobody_else_is_told_to_begin_anew(int code, bool isDamage)
    {
        string path = Path.Combine(Folder, SqliteFile.Name);
        Exception[] faults =
        [
            WorldFaults.Explain(path, new SqliteException("Something is wrong.", code)),
            WorldFaults.Explain(path, $"*** in database main ***\nTree 8 page 8: unable to get the page. error code={code | (33 << 8)}"),
        ];
        Assert.All(faults, fault => Assert.Equal((isDamage, isDamage), (fault is InvalidDataException, fault.Message.Contains("begin a new world"))));
    }

    private async Task<ErrorId> VerdictAsync(string account, string password) =>
        (ErrorId)(await ScriptedClient.LogInAsync(Server.LoginPort, account, password)).id;
}
