/*
 * Keeps who is married to whom, from proposal to divorce, in memory and in the marriages table. A
 * proposal waits in Offers until the wooed player answers; a yes leads to Wed, which enters the
 * marriage, saves it and tells the couple and those around them. Divorce undoes this for players
 * in the game and for absent heroes alike. Titles, descriptions and messages look the marriage up
 * in _bySpouse, so that map has to change before anything is announced.
 */
namespace Server;

/// <summary>Two who are alone in a team may marry. Either can end it.</summary>
internal sealed class Marriages
{
    /// <summary>
    /// Both spouses' GUIDs lead to the same Marriage object. Enter adds the two keys together and
    /// Divorce removes both.
    /// </summary>
    private readonly Dictionary<ulong, Marriage> _bySpouse = [];
    private readonly Offers _proposals;
    private readonly World _world;

    public Marriages(World world)
    {
        (_world, _proposals) = (world, new(world));
        world.Database.Read("SELECT suitor, wooed, time FROM marriages", row => new Marriage((ulong)row.GetInt64(0), (ulong)row.GetInt64(1), row.GetInt64(2))).ForEach(Enter);

        // Refuse stays silent on success: the suitor hears more only when the proposal is
        // answered.
        world.Requests.On<C2S_MarriageApply>((player, _) => Refuse(player, Propose(player)));
        world.Requests.On<C2S_MarriageProposal>((player, request) => Refuse(player, Answer(player, request.suitorGuid, request.result)));
        world.Requests.On<C2S_ApplyDivorce>((player, _) =>
        {
            Divorce(player.Hero.Guid);
            player.Send(new S2C_ApplyDivorce());
        });
        world.Events.Briefing += Tell;
        world.Events.Describing += (player, info) => (info.spouseGUID, info.spouseName) = SpouseOf(player.Hero) is { } spouse ? (spouse.Guid, spouse.Name) : (0, "");
        world.Accounts.HeroDeleted += hero => Divorce(hero.Guid);
        // The marriage title may be worn only as long as the hero has an entry in _bySpouse.
        world.Wardrobe.FurtherTitles.Add((hero, title) => title == Title && _bySpouse.ContainsKey(hero.Guid));
    }

    private int Title => _world.Content.Global.marryTitleId;

    /// <summary>
    /// Null for the unmarried, but also when the world does not find the other hero. Whether
    /// someone is married is therefore asked of _bySpouse, as IsEitherMarried does.
    /// </summary>
    public Hero? SpouseOf(Hero hero) => _bySpouse.TryGetValue(hero.Guid, out var marriage) ? _world.FindHero(marriage.OtherThan(hero.Guid)) : null;

    /// <summary>Once the server's own heroes are in: a marriage to one of an earlier run that has not come back is over.</summary>
    public void DropStrangers() => _bySpouse.Keys.Where(guid => _world.FindHero(guid) is null).ToList().ForEach(guid => Divorce(guid));

    private static void Refuse(Player player, ErrorId refusal)
    {
        if (refusal != ErrorId.None)
        {
            player.Send(new S2C_MarriageApply { error = refusal.ToRecord() });
        }
    }

    private void Enter(Marriage marriage) => _bySpouse[marriage.Suitor] = _bySpouse[marriage.Wooed] = marriage;

    private bool IsEitherMarried(Player one, Player other) => _bySpouse.ContainsKey(one.Hero.Guid) || _bySpouse.ContainsKey(other.Hero.Guid);

    /// <summary>
    /// The pattern matches a team of exactly two, so no team, or one of three, gives NotACouple.
    /// The suitor may stand first or second in it, whoever leads.
    /// </summary>
    private ErrorId Propose(Player suitor) =>
        _world.Teams.Of(suitor) is not { Members: [var first, var second] } ? ErrorId.NotACouple
        : IsEitherMarried(first, second) ? ErrorId.AlreadyMarried
        : _proposals.Make(suitor, first == suitor ? second : first, new S2C_MarriageProposal { suitorGuid = suitor.Hero.Guid, suitorName = suitor.Hero.Name });

    private ErrorId Answer(Player wooed, ulong suitorGuid, bool accepts)
    {
        // Taking the offer closes it, whatever the answer. A late yes is told that the offer
        // lapsed; a late no needs no reply.
        if (_proposals.Take(suitorGuid, wooed, accepts) is not { } suitor)
        {
            return accepts ? ErrorId.OfferLapsed : ErrorId.None;
        }

        if (SpouseOf(wooed.Hero) == suitor.Hero)
        {
            // Both had asked each other.
            return ErrorId.None;
        }

        // Either may have married someone else since the question was put, so this is checked
        // again. Without it Enter would overwrite one entry of the older marriage and leave its
        // other spouse pointing to it.
        if (accepts && IsEitherMarried(suitor, wooed))
        {
            return ErrorId.AlreadyMarried;
        }

        suitor.Send(new S2C_MarriageApply { promised = accepts });
        if (accepts)
        {
            Wed(suitor, wooed);
        }
        else
        {
            // A no also takes back what they have asked themselves.
            _proposals.Take(wooed.Hero.Guid, suitor, isAccepted: false);
        }

        return ErrorId.None;
    }

    // The title is made of the spouse's name, so everybody hears of the spouse first.
    private void Wed(Player suitor, Player wooed)
    {
        var marriage = new Marriage(suitor.Hero.Guid, wooed.Hero.Guid, _world.ToClientTime(_world.Now));
        // Comes before the loop, because Announce and the check for the title both look in
        // _bySpouse.
        Enter(marriage);
        foreach (var (player, other) in new[] { (suitor, wooed), (wooed, suitor) })
        {
            player.Save(marriage);
            Announce(player);
            Wardrobe.SetTitle(player, Title);

            // They bow to each other. A client turns its own hero.
            Wardrobe.Dismount(player);
            // No client controls these heroes, so the server turns them and shows it.
            if (player.IsServersOwn)
            {
                player.Legs.Face(other.Position);
                Walking.ShowStop(player);
            }
        }

        // Husband and wife here mean suitor and wooed; the code looks at nothing else to tell them
        // apart.
        var news = new S2C_BroadcastMarriage { marriageId = marriage.Suitor, husband = suitor.Describe(), wife = wooed.Describe(), marriageTime = (ulong)marriage.Time };
        // Union drops duplicates, so a guest who watches both spouses gets the news once.
        foreach (var guest in suitor.Watchers.Union(wooed.Watchers).Union([suitor, wooed]))
        {
            guest.Send(news);
        }
    }

    private void Divorce(ulong guid)
    {
        if (!_bySpouse.TryGetValue(guid, out var marriage))
        {
            // Both part at the same time, and the other was quicker.
            return;
        }

        // Snapshot chooses between DELETE and REPLACE by this flag, so it is set before the
        // marriage is saved. Otherwise the row would be written again.
        marriage.IsOver = true;
        _world.Database.Save(marriage);
        foreach (ulong spouse in new[] { marriage.Suitor, marriage.Wooed })
        {
            // Goes first, so that Announce finds no spouse and sends empty values.
            _bySpouse.Remove(spouse);
            if (_world.FindPlayer(spouse) is { } player)
            {
                player.Save(marriage);
                // Only the marriage title is taken off; another title is set again as it was. In
                // reverse of Wed, the title goes before the spouse's name that it is made of.
                Wardrobe.SetTitle(player, player.Hero.Title == Title ? 0 : player.Hero.Title);
                Announce(player);
            }
            else if (_world.Accounts.FindHero(spouse) is { } absent && absent.Title == Title)
            {
                // A hero who is not in the game has no client to tell, so the stored title is
                // cleared directly.
                absent.Title = 0;
                _world.Database.Save(absent);
            }
        }
    }

    private void Announce(Player player)
    {
        Tell(player);
        var spouse = SpouseOf(player.Hero);
        player.BroadcastToOthers(new S2C_SyncVisibleSpouse { objectId = player.Id, spouseGUID = spouse?.Guid ?? 0, spouseName = spouse?.Name ?? "" });
    }

    /// <summary>
    /// The spouse's key gives the same Marriage as the player's own. Without a spouse an empty
    /// record goes out, which also serves to clear the old one after a divorce.
    /// </summary>
    private void Tell(Player player) => player.Send(SpouseOf(player.Hero) is { } spouse && _bySpouse[spouse.Guid] is var marriage
        ? new S2C_SyncMarrage { marriageId = marriage.Suitor, spouseGuid = spouse.Guid, spouseName = spouse.Name, spouseCharacterType = spouse.Class, marriageTime = (ulong)marriage.Time }
        : new S2C_SyncMarrage());

    private sealed class Marriage(ulong suitor, ulong wooed, long time) : IStored
    {
        /// <summary>Also serves as the marriage's id.</summary>
        public ulong Suitor => suitor;

        public ulong Wooed => wooed;

        public long Time => time;

        public bool IsOver { get; set; }

        /// <summary>
        /// Expects one of the two spouses: with suitor 7 and wooed 9, 7 gives 9 and 9 gives 7. Any
        /// other GUID would give the suitor.
        /// </summary>
        public ulong OtherThan(ulong spouse) => spouse == suitor ? wooed : suitor;

        // The time tells it from a later marriage of the same two, which may be written in the same commit.
        public IEnumerable<Statement> Snapshot() =>
        [
            IsOver
                ? new("DELETE FROM marriages WHERE suitor = ?1 AND wooed = ?2 AND time = ?3", (long)suitor, (long)wooed, time)
                : new("REPLACE INTO marriages (suitor, wooed, time) VALUES (?1, ?2, ?3)", (long)suitor, (long)wooed, time),
        ];
    }
}
