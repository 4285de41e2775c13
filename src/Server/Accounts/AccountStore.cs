namespace Server;

/// <summary>Every account and hero, in memory, for the lobby's thread. A change that cannot be written is taken back.</summary>
internal sealed class AccountStore
{
    private readonly Dictionary<string, Account> _accounts = new(Names.Comparer);
    private readonly Dictionary<string, Hero> _heroesByName = new(Names.Comparer);
    private readonly Dictionary<ulong, Hero> _heroes = [];
    private readonly ServerOptions _options;
    private readonly Database _database;
    private int _newestAccount;
    private long _newestHero;

    public AccountStore(ServerOptions options, Database database, GameContent content)
    {
        (_options, _database) = (options, database);
        OpenedAt = options.Clock.GetUtcNow();
        var accounts = database.Read(Account.Query, Account.Read).ToDictionary(account => account.Number);
        foreach (var account in accounts.Values)
        {
            _accounts[account.Name] = account;
            _newestAccount = Math.Max(_newestAccount, account.Number);
            _newestHero = Math.Max(_newestHero, account.NewestHeroNumber);
            OpenedAt = account.CreatedAt < OpenedAt ? account.CreatedAt : OpenedAt;
        }

        foreach (var hero in HeroRows.ReadAll(database, content, accounts))
        {
            Enlist(hero);
        }
    }

    /// <summary>The deletion is on the disk: whatever else names the hero lets go of it.</summary>
    public event Action<Hero>? HeroDeleted;

    /// <summary>The server counts as opened when its first account was made.</summary>
    public DateTimeOffset OpenedAt { get; }

    public IEnumerable<Hero> Heroes => _heroes.Values;

    public Account? Find(string name) => _accounts.GetValueOrDefault(name);

    public Hero? FindHero(ulong guid) => _heroes.GetValueOrDefault(guid);

    public Hero? FindHero(string name) => _heroesByName.GetValueOrDefault(name);

    public bool IsNameTaken(string name) => _heroesByName.ContainsKey(name);

    /// <summary>A hero of the server's own, without an account: it is found like any other, and its name is taken.</summary>
    public void Enlist(Hero hero)
    {
        _heroes[hero.Guid] = _heroesByName[hero.Name] = hero;
        hero.Account?.Heroes.Add(hero);
    }

    public async Task<bool> CreateAsync(string name, PasswordHash password)
    {
        var account = new Account { Number = ++_newestAccount, Name = name, Password = password, CreatedAt = _options.Clock.GetUtcNow() };
        _accounts.Add(name, account);
        if (!await _database.SaveAsync(account))
        {
            account.IsDeleted = true;
            _accounts.Remove(name);
        }

        return !account.IsDeleted;
    }

    /// <param name="outfit">Gives the hero what it begins with.</param>
    public async Task<Hero?> AddHeroAsync(Account account, string name, int heroClass, Action<Hero> outfit)
    {
        account.NewestHeroNumber = ++_newestHero;
        var hero = new Hero
        {
            Guid = ((ulong)_options.ServerId << Hero.NumberBits) + (ulong)_newestHero,
            Account = account,
            Name = name,
            Class = heroClass,
            CreatedAt = _options.Clock.GetUtcNow(),
        };
        outfit(hero);
        Enlist(hero);
        if (await _database.SaveAsync(account, hero))
        {
            return hero;
        }

        hero.IsDeleted = true;
        Forget(hero);
        return null;
    }

    /// <summary>The name becomes free only when the deletion is on the disk.</summary>
    public async Task<bool> RemoveHeroAsync(Hero hero)
    {
        hero.IsDeleted = true;
        if (!await _database.SaveAsync(hero))
        {
            return hero.IsDeleted = false;
        }

        Forget(hero);
        HeroDeleted?.Invoke(hero);
        return true;
    }

    private void Forget(Hero hero)
    {
        _heroes.Remove(hero.Guid);
        _heroesByName.Remove(hero.Name);
        hero.Account?.Heroes.Remove(hero);
    }
}
