/*
 * Keeps every faction in memory, read from the database at the start and saved after each change.
 * The constructor ties requests and world events to the methods, most of which return an ErrorId
 * for the reply. Invitations and applications wait as offers, and accepting either ends in Join.
 * Join and Leave are where membership changes, and they keep the member lists and both
 * dictionaries in step.
 */
namespace Server;

/// <summary>Founding, joining and leaving factions, and the yard that each has to itself.</summary>
internal sealed class Factions
{
    private readonly Dictionary<ulong, Faction> _all;
    /// <summary>
    /// The member lists turned round, for finding a hero's faction without a search. A hero has at
    /// most one.
    /// </summary>
    private readonly Dictionary<ulong, Faction> _byMember;
    /// <summary>
    /// Made by a member and answered by the invited. Applications run the other way, from the
    /// applicant to the chief, and are kept apart so that neither can answer the other.
    /// </summary>
    private readonly Offers _invitations;
    private readonly Offers _applications;
    private readonly World _world;
    private ulong _lastId;

    public Factions(World world)
    {
        (_world, _invitations, _applications) = (world, new(world), new(world));
        // The order matters: the index by member and the last id are both derived from this
        // dictionary.
        _all = Faction.ReadAll(world.Database).ToDictionary(faction => faction.Id);
        _byMember = _all.Values.SelectMany(faction => faction.Members, (faction, hero) => (hero, faction)).ToDictionary();
        // The appended 0 lets Max work when there are no factions, and the first then gets id 1.
        // With 3 and 7 stored, the next is 8.
        _lastId = _all.Keys.Append(0UL).Max();
        (News, Feuds) = (new(world), new(world, this));

        var requests = world.Requests;
        requests.On<C2S_FactionRank>((player, _) => player.Send(new S2C_FactionRank().With(list => list.factionInfos, Foremost().Select(News.Describe))));
        // The work is done while the reply is being built, so the news that Join sends goes out
        // before the reply. The same holds for the requests below.
        requests.On<C2S_FactionCreate>((player, request) => player.Send(new S2C_FactionCreate { error = Found(player, request.factionName).ToRecord() }));
        requests.On<C2S_FactionMemberQuit>((player, _) => player.Send(new S2C_FactionMemberQuit { error = Quit(player).ToRecord() }));
        requests.On<C2S_FactionInvite>((player, request) => player.Send(new S2C_FactionInvite { error = Invite(player, request.characterGuid).ToRecord() }));
        requests.On<C2S_FactionInviteRespond>((player, request) =>
            player.Send(new S2C_FactionInviteRespond { error = AnswerInvitation(player, request.inviterGuid, request.agreed).ToRecord() }));
        requests.On<C2S_FactionApply>((player, request) => player.Send(new S2C_FactionApply { error = Apply(player, request.factionGuid).ToRecord() }));
        requests.On<C2S_FactionApplyOperate>((player, request) =>
            player.Send(new S2C_FactionApplyOperate { error = AnswerApplication(player, request.characterGuid, request.agreed).ToRecord() }));

        world.Events.Briefing += player => News.TellAll(player, Of(player));
        world.Events.Reconnected += RepeatParting;
        world.Events.Describing += Describe;
        world.Events.Entered += TellFellows;
        world.Events.Quit += TellFellows;
        // By GUID, since a deleted hero need not have a player in the game.
        world.Accounts.HeroDeleted += hero => Leave(hero.Guid);
        // The gate turns away who has no faction, and the usher below then finds the yard of who
        // has one.
        world.Travel.Gates.Refusals.Add((player, copy) => copy.MapKind == MapType.FACTION && Of(player) is null ? ErrorId.NoFaction : ErrorId.None);
        world.Travel.Gates.Ushers.Add(YardOf);
    }

    public FactionNews News { get; }

    public Feuds Feuds { get; }

    public Faction? Of(Player player) => Of(player.Hero);

    public Faction? Of(Hero hero) => _byMember.GetValueOrDefault(hero.Guid);

    public Faction? Find(ulong id) => _all.GetValueOrDefault(id);

    /// <summary>Once the server's own heroes are in: those of an earlier run that have not come back lose their places.</summary>
    public void DropStrangers() => _byMember.Keys.Where(guid => _world.FindHero(guid) is null).ToList().ForEach(guid => Leave(guid));

    public ErrorId Found(Player founder, string name)
    {
        // The first obstacle is the one reported, so a hero who has a faction hears of that
        // whatever the name is.
        var refusal = Of(founder) is not null ? ErrorId.AlreadyInFaction
            : IsNameTaken(name) ? ErrorId.NameTaken
            : Names.CheckCharacterName(name);
        if (refusal != ErrorId.None)
        {
            return refusal;
        }

        var faction = new Faction(++_lastId, name);
        _all.Add(faction.Id, faction);
        // The founder has no faction and the new one is empty, so Join finds no obstacle here. It
        // also does the first save, and makes the founder chief as the first member.
        return Join(founder, faction);
    }

    /// <summary>While nobody is in yet who would have to hear of it. A name that is taken changes nothing.</summary>
    public void Rename(Faction faction, string name)
    {
        if (!IsNameTaken(name))
        {
            faction.Name = name;
            _world.Database.Save(faction);
        }
    }

    public ErrorId Join(Player player, Faction faction)
    {
        // The pattern binds the obstacle when there is one, and lets None through.
        if (Obstacle(player, faction) is not ErrorId.None and var obstacle)
        {
            return obstacle;
        }

        // Matters for the server's own heroes, who may come from another faction; for others it
        // finds nothing, and the result is ignored. It must precede the two lines below, or it
        // would undo them.
        Leave(player.Hero.Guid);
        faction.Members.Add(player.Hero.Guid);
        _byMember[player.Hero.Guid] = faction;
        player.Save(faction);
        // Sent after the lists have changed, because the records are built from them. The newcomer
        // gets everything, the members their new list, and bystanders the name to show.
        News.TellAll(player, faction);
        News.TellMembers(faction);
        FactionNews.ShowToOthers(player, faction);
        return ErrorId.None;
    }

    private bool IsNameTaken(string name) => _all.Values.Any(faction => Names.Comparer.Equals(faction.Name, name));

    // In a battle between guilds it would leave the hero between the sides.
    private ErrorId Quit(Player player) => player.Room.Copy.CopyKind == CopyType.FACTION_BATTLE ? ErrorId.NotNow : Leave(player.Hero.Guid);

    /// <summary>
    /// Takes a GUID, so that it also works for heroes who are offline, deleted or unknown to this
    /// run. What needs a player is done at the end, if there is one.
    /// </summary>
    private ErrorId Leave(ulong hero)
    {
        if (!_byMember.Remove(hero, out var faction))
        {
            return ErrorId.NoFaction;
        }

        // Members are in order of joining, so when the chief goes the next in line takes over: of
        // 5, 8 and 9, without 5 the chief is 8.
        faction.Members.Remove(hero);
        // An empty faction is saved as well, since its snapshot is what deletes its rows.
        _world.Database.Save(faction);
        if (faction.Members.Count > 0)
        {
            News.TellMembers(faction);
        }
        else
        {
            // Removed first, so that Feuds.End gets the remaining factions without the ended one.
            _all.Remove(faction.Id);
            Feuds.End(faction, _all.Values);
        }

        if (_world.FindPlayer(hero) is { } player)
        {
            player.Save(faction);
            FactionNews.ShowToOthers(player, null);
            // The yard is for members, so who leaves while in it is taken to the town.
            if (player.Room.Copy.MapKind == MapType.FACTION)
            {
                _world.Travel.Gates.Go(player, CopyIds.Town);
            }
        }

        return ErrorId.None;
    }

    // The server's own heroes take any invitation, and leave their faction for it unless they are its chief.
    private ErrorId Obstacle(Player player, Faction faction) =>
        Of(player) is { } own && (own == faction || !player.IsServersOwn || own.Chief == player.Hero.Guid) ? ErrorId.AlreadyInFaction
        : faction.Members.Count >= Faction.Capacity ? ErrorId.FactionFull
        : ErrorId.None;

    private IEnumerable<Faction> Foremost() => _all.Values.OrderByDescending(faction => faction.Members.Count).Take(100);

    /// <summary>
    /// The inviter need not be the chief. The obstacle is checked here to spare a useless offer,
    /// and again in Join, as things may change before the answer.
    /// </summary>
    private ErrorId Invite(Player player, ulong guid) =>
        Of(player) is not { } faction ? ErrorId.NoFaction
        : _world.FindPlayer(guid) is not { IsPresent: true } invited ? ErrorId.NotThere
        : Obstacle(invited, faction) is not ErrorId.None and var obstacle ? obstacle
        : _invitations.Make(player, invited,
            new S2C_FactionInviteNotify { inviterGuid = player.Hero.Guid, inviterName = player.Hero.Name, factionGuid = faction.Id, factionName = faction.Name });

    private ErrorId AnswerInvitation(Player player, ulong inviterGuid, bool accepts)
    {
        // The faction is looked up now, not when the offer was made, so there is nothing to join
        // if the inviter has none any more. Declining a lapsed offer is no error, accepting it is.
        if (_invitations.Take(inviterGuid, player, accepts) is not { } inviter || Of(inviter) is not { } faction)
        {
            return accepts ? ErrorId.OfferLapsed : ErrorId.None;
        }

        if (Of(player) == faction)
        {
            // By another invitation, or their own application.
            return ErrorId.None;
        }

        var result = accepts ? Join(player, faction) : ErrorId.None;
        // The inviter hears of agreement if the hero really joined. When the faction has filled up
        // meanwhile, the invited gets FactionFull and the inviter a refusal.
        inviter.Send(new S2C_FactionInviteRespondNotify { invitedGuid = player.Hero.Guid, invitedName = player.Hero.Name, aggreed = accepts && result == ErrorId.None });
        return result;
    }

    /// <summary>
    /// The chief must be in the game to get the application, so an absent chief and an unknown
    /// faction both give NotThere.
    /// </summary>
    private ErrorId Apply(Player player, ulong factionId) =>
        Find(factionId) is not { } faction || _world.FindPlayer(faction.Chief) is not { } chief ? ErrorId.NotThere
        : Obstacle(player, faction) is not ErrorId.None and var obstacle ? obstacle
        : _applications.Make(player, chief, new S2C_FactionApplyListUpdate { members = { News.Describe(player.Hero, office: 0) } });

    private ErrorId AnswerApplication(Player chief, ulong applicantGuid, bool accepts)
    {
        // The office may have passed on while the application waited, so the one who answers must
        // still be chief.
        if (_applications.Take(applicantGuid, chief, accepts) is not { } applicant || Of(chief) is not { } faction || faction.Chief != chief.Hero.Guid)
        {
            return accepts ? ErrorId.OfferLapsed : ErrorId.None;
        }

        if (Of(applicant) == faction)
        {
            // By an invitation.
            return ErrorId.None;
        }

        if (!accepts)
        {
            // A refusal travels in the record for answered invitations, with its agreement left
            // unset. An accepted applicant learns of it from Join's news.
            applicant.Send(new S2C_FactionInviteRespondNotify { invitedGuid = chief.Hero.Guid, invitedName = chief.Hero.Name });
        }

        return accepts ? Join(applicant, faction) : ErrorId.None;
    }

    // The briefing says nothing to who has no faction, and the answer to their leaving may have been lost.
    private void RepeatParting(Player player)
    {
        if (Of(player) is null)
        {
            player.Send(new S2C_FactionMemberQuit());
        }
    }

    private void TellFellows(Player player)
    {
        // Runs on entering and on quitting, since the member list says who is online.
        if (Of(player) is { } faction)
        {
            News.TellMembers(faction);
        }
    }

    /// <summary>
    /// Adds the faction to what others see of a player, and leaves the fields untouched if there is
    /// none.
    /// </summary>
    private void Describe(Player player, XPlayerVisibleInfo info)
    {
        if (Of(player) is { } faction)
        {
            (info.factionGuid, info.factionName, info.factionOfficer) = (faction.Id, faction.Name, faction.OfficeOf(player.Hero.Guid));
        }
    }

    /// <summary>
    /// The room is owned by the faction's id, so all members meet in the same one. It is opened
    /// when the first of them comes and none is found.
    /// </summary>
    private Room? YardOf(Player player, CopyMetaData copy) => copy.MapKind == MapType.FACTION && Of(player) is { } faction
        ? _world.Rooms.FindOwned(copy.ID, faction.Id) ?? _world.Rooms.OpenPrivate(copy, faction.Id)
        : null;
}
