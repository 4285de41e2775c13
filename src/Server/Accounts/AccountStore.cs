namespace Server;

/// <summary>Every account, in memory, for the lobby's thread. A change that cannot be written is taken back.</summary>
internal sealed class AccountStore : IDisposable
{
    private readonly Dictionary<string, Account> _accounts = new(Names.Comparer);
    private readonly HashSet<string> _characterNames = new(Names.Comparer);
    private readonly ServerOptions _options;
    private readonly AccountFiles _files;
    private int _newestAccount;
    private long _newestCharacter;

    public AccountStore(ServerOptions options)
    {
        _options = options;
        _files = new AccountFiles(options.DataFolder, options.Report);
        OpenedAt = options.Clock.GetUtcNow();
        try
        {
            foreach (var account in _files.ReadAll())
            {
                _accounts[account.Name] = account;
                _characterNames.UnionWith(account.Characters.Select(character => character.Name));
                _newestAccount = Math.Max(_newestAccount, account.Number);
                _newestCharacter = Math.Max(_newestCharacter, account.NewestCharacterNumber);
                OpenedAt = account.CreatedAt < OpenedAt ? account.CreatedAt : OpenedAt;
            }
        }
        catch
        {
            _files.Dispose();
            throw;
        }
    }

    /// <summary>The server counts as opened when its first account was made.</summary>
    public DateTimeOffset OpenedAt { get; }

    public Task WhenSaved => _files.LastWrite;

    public Account? Find(string name) => _accounts.GetValueOrDefault(name);

    public bool IsNameTaken(string characterName) => _characterNames.Contains(characterName);

    public Task<bool> SaveAsync(Account account) => _files.WriteAsync(account);

    public Task<bool> CreateAsync(string name, PasswordHash password)
    {
        var account = new Account { Number = ++_newestAccount, Name = name, Password = password, CreatedAt = _options.Clock.GetUtcNow() };
        _accounts.Add(name, account);
        return CommitAsync(account, undo: () => _accounts.Remove(name));
    }

    public async Task<Character?> AddCharacterAsync(Account account, string name, int type)
    {
        account.NewestCharacterNumber = ++_newestCharacter;
        var character = new Character
        {
            Guid = ((ulong)_options.ServerId << Character.NumberBits) + (ulong)_newestCharacter,
            Name = name,
            Type = type,
            CreatedAt = _options.Clock.GetUtcNow(),
            Place = _options.Start,
        };
        account.Characters.Add(character);
        _characterNames.Add(name);
        if (await CommitAsync(account, undo: () => account.Characters.Remove(character)))
        {
            return character;
        }

        _characterNames.Remove(name);
        return null;
    }

    /// <summary>The name becomes free only when the deletion is on the disk.</summary>
    public async Task<bool> RemoveCharacterAsync(Account account, Character character)
    {
        account.Characters.Remove(character);
        if (!await CommitAsync(account, undo: () => account.Characters.Add(character)))
        {
            return false;
        }

        _characterNames.Remove(character.Name);
        return true;
    }

    public void Dispose() => _files.Dispose();

    private async Task<bool> CommitAsync(Account account, Action undo)
    {
        bool saved = await SaveAsync(account);
        if (!saved)
        {
            undo();
        }

        return saved;
    }
}
