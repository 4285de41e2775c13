/*
 * Puts buffs on creatures, runs their clocks and takes them off again, keeping them in the
 * carrier's Combat.Buffs. Give leads to Apply, which adds or renews a buff and tells the clients;
 * after that the world's tick collects what is due, lets it pulse and removes what has ended.
 * Pulses become wounds or healing, while buffs on attributes or skills lead to a new note of
 * strength, by which hits are judged. _carriers holds whom the tick looks at, so a buff that is
 * added without Apply would not run out.
 */
namespace Server;

/// <summary>Gives, times and ends buffs. Clients only show them.</summary>
internal sealed class Buffs
{
    private readonly World _world;
    private readonly HashSet<Creature> _carriers = [];
    /// <summary>
    /// Filled and emptied within one tick. Pulses and ends change the lists of buffs, which must
    /// not happen while those are being walked through.
    /// </summary>
    private readonly List<(Creature Carrier, Buff Buff)> _due = [];

    public Buffs(World world)
    {
        _world = world;
        world.Inventory.Uses.Add(UseItem);
        // A client that has been started anew hears of ends while it still loads the map.
        world.Events.Briefing += player => SendList(player, player);
        world.Events.Reconnected += RepeatLostEnds;
        world.Events.Arrived += player => SendList(player, player);
        world.Events.Announced += (thing, viewer) => SendList(thing as Creature, viewer);
        world.Events.Quit += player => _carriers.Remove(player);
        world.Events.Ticked += _ => Tick();
    }

    /// <summary>One that the creature carries already is renewed.</summary>
    public void Give(Creature carrier, BuffMetaData row, Creature giver)
    {
        if (carrier.IsDead || (carrier is Monster monster && monster.IsImmuneTo((BuffEffect)row.buffEffectType)))
        {
            return;
        }

        Apply(carrier, row, giver);
        // An instant buff may have killed the carrier just now, and then the little buffs are left
        // out. They go straight to Apply, so their own littleBuffID is not followed.
        foreach (int id in carrier.IsDead ? [] : row.littleBuffID ?? [])
        {
            Apply(carrier, _world.Content.Row<BuffMetaData>(id), giver);
        }
    }

    /// <summary>
    /// Works on a copy, since Remove shortens the list.
    /// </summary>
    public void RemoveAll(Creature carrier) => carrier.Combat.Buffs.ToList().ForEach(buff => Remove(carrier, buff));

    /// <summary>Adds the buffs to attributes that have just been worked out without them.</summary>
    public void Adjust(Creature carrier)
    {
        foreach (var buff in carrier.Combat.Buffs.Where(buff => buff.ChangesAttribute))
        {
            var type = (AttributeType)buff.Row.quZhiAttribute;
            // The share comes first, then the fixed part: 100 with a share of 0.2 and 10 more
            // gives 130. A second such buff builds on that and gives 166, so a second call on the
            // same attributes would count everything twice.
            carrier.Attributes[type] = (carrier.Attributes[type] * (1 + buff.Row.BuffEffectParam2)) + buff.Row.buffEffectParam1;
        }

        NoteStrength(carrier);
    }

    /// <summary>
    /// A private buff on anything but a player is told to nobody, and so is a monster's hidden one.
    /// </summary>
    private static void Tell(Creature carrier, Buff buff, object news)
    {
        if (buff.IsPrivate)
        {
            (carrier as Player)?.Send(news);
        }
        else if (buff.IsSeenOn(carrier))
        {
            carrier.Broadcast(news);
        }
    }

    private void Apply(Creature carrier, BuffMetaData row, Creature giver)
    {
        var buffs = carrier.Combat.Buffs;
        // Buffs of one group other than 0 push each other out, so a carrier has at most one of
        // each group.
        if (row.buffGroup != 0 && buffs.Find(other => other.Row != row && other.Row.buffGroup == row.buffGroup) is { } rival)
        {
            Remove(carrier, rival);
        }

        var known = buffs.Find(other => other.Row == row);
        var buff = known ?? new Buff(row, _world.Now) { Giver = giver };
        // A change of health without an interval has no pulses to come, so it works once, at the
        // end of this method.
        bool isInstant = buff.ChangesHealth && row.interval <= 0;
        buff.Giver = giver;
        // buffTime is in milliseconds: 5000 ends five seconds from now. With 0 an instant buff
        // ends at once and goes with the next tick, and any other stays until it is removed.
        buff.EndsAt = row.buffTime > 0 || isInstant ? _world.Now + (row.buffTime / 1000.0) : double.PositiveInfinity;
        // Renewing a pool adds to what is left: 120 left and 500 new make 620.
        buff.Pool += buff.Effect == BuffEffect.BloodPool ? row.buffEffectParam1 : 0;
        // A renewal keeps its start and its rhythm of pulses, and changes no attribute, so it
        // needs no Refresh. A new buff must be in the list before Refresh, which works from that
        // list.
        if (known is null)
        {
            buffs.Add(buff);
            _carriers.Add(carrier);
            Tell(carrier, buff, new S2C_AddBuff { objectID = carrier.Id, buffInfo = buff.ToRecord(_world) });
            Refresh(carrier, buff);
        }

        // A pool's content is read only from this message. A renewal is told as a replacement, which restarts icon and effect.
        if (known is not null || buff.Effect == BuffEffect.BloodPool)
        {
            TellChange(carrier, buff, replaced: buff.Effect == BuffEffect.BloodPool ? 0 : row.ID);
        }

        if (isInstant)
        {
            Pulse(carrier, buff);
        }
    }

    private void TellChange(Creature carrier, Buff buff, int replaced) =>
        Tell(carrier, buff, new S2C_BuffChanged { objectID = carrier.Id, oldBuffId = replaced, buffInfo = buff.ToRecord(_world) });

    private void Remove(Creature carrier, Buff buff)
    {
        // A buff that is gone already is passed over, so a second call neither tells the clients
        // again nor moves the noted end.
        if (carrier.Combat.Buffs.Remove(buff))
        {
            Tell(carrier, buff, new S2C_DeleteBuff { objectID = carrier.Id, buffID = buff.Row.ID });
            Refresh(carrier, buff);
            if (buff.ChangesSkill)
            {
                carrier.Combat.SkillBuffEnds[buff.Row] = _world.Now;
            }
        }
    }

    // A new list of buffs takes none from the client's skills, which would stay too strong or too quick.
    // It may have heard of the end after all, so it is first given a list that holds the buff in either case.
    private void RepeatLostEnds(Player player)
    {
        var (buffs, ends) = (player.Combat.Buffs, player.Combat.SkillBuffEnds);
        // If the client was last heard at 100, an end at 103 is repeated and one at 97 is not. A
        // buff that has been given again since is left out, or the deletion would take the new one
        // from the client.
        foreach (var (row, _) in ends.Where(end => end.Value >= player.Journey.LastHeardAt && !buffs.Exists(buff => buff.Row == end.Key)))
        {
            player.Send(new S2C_SyncBuffInfo { targetId = player.Id, buffs = { new() { buffId = row.ID } } }
                .With(news => news.buffs, buffs.Select(buff => buff.ToRecord(_world))));
            player.Send(new S2C_DeleteBuff { objectID = player.Id, buffID = row.ID });
        }

        ends.Clear();
    }

    private void Refresh(Creature carrier, Buff changed)
    {
        if (changed.ChangesAttribute)
        {
            carrier.RefreshAttributes();
        }
        else if (changed.ChangesSkill)
        {
            NoteStrength(carrier);
        }
    }

    private void NoteStrength(Creature carrier) => carrier.Combat.NoteStrength(carrier.Attributes, (carrier as Player)?.Hero.Level ?? 1, _world.Now);

    private void SendList(Creature? carrier, Player viewer)
    {
        // The viewer's own list is sent even when it is empty, another's only when there are
        // buffs. A thing that is no creature arrives here as null and fails both tests.
        if (carrier == viewer || carrier?.Combat.Buffs.Count > 0)
        {
            viewer.Send(new S2C_SyncBuffInfo { targetId = carrier.Id }.With(
                news => news.buffs,
                carrier.Combat.Buffs.Where(buff => carrier == viewer || buff.IsSeenOn(carrier)).Select(buff => buff.ToRecord(_world))));
        }
    }

    private void Tick()
    {
        // A player who is not present stays in the set, so that buffs still run out in the
        // meantime.
        _carriers.RemoveWhere(static carrier => carrier.Combat.Buffs.Count == 0 || !carrier.Room.IsOpen || carrier is not (Player or { IsPresent: true }));
        _due.Clear();
        foreach (var carrier in _carriers)
        {
            foreach (var buff in carrier.Combat.Buffs)
            {
                if (Math.Min(buff.NextPulse, buff.EndsAt) <= _world.Now)
                {
                    _due.Add((carrier, buff));
                }
            }
        }

        foreach (var (carrier, buff) in _due)
        {
            // The last pulse falls on the end, give or take a rounding.
            if (buff.NextPulse <= Math.Min(_world.Now, buff.EndsAt) + 0.001 && carrier.Combat.Buffs.Contains(buff))
            {
                // Counts from the planned time, not from now, so late ticks do not shift the
                // rhythm. With an interval of 1 and a time of 3 the pulses fall at 1, 2 and 3, and
                // the next, at 4, lies behind the end.
                buff.NextPulse += buff.Row.interval;
                Pulse(carrier, buff);
            }

            if (buff.EndsAt <= _world.Now)
            {
                Remove(carrier, buff);
            }
        }
    }

    private void Pulse(Creature carrier, Buff buff)
    {
        if (!carrier.IsPresent)
        {
            return;
        }

        if (buff.Effect == BuffEffect.BloodPool)
        {
            Drink(carrier, buff);
        }
        else if (buff.ChangesHealth && buff.HealthChange(carrier) is < 0 and var change)
        {
            // A giver who has left gets no credit: the wound then counts as the carrier's own, and
            // Bury hears of no killer.
            var giver = buff.Giver is { IsPresent: true } known && known.Room == carrier.Room ? known : null;
            carrier.Combat.FoughtAt = _world.Now;
            Wounds.Change(carrier, change, giver ?? carrier, new() { skillOrBuffID = buff.Row.ID });
            if (carrier.IsDead)
            {
                _world.Fights.Wounds.Bury(carrier, giver);
            }
        }
        else if (buff.ChangesHealth)
        {
            Wounds.Heal(carrier, buff.HealthChange(carrier), buff.Row.ID);
        }
    }

    private void Drink(Creature carrier, Buff pool)
    {
        // The least of what is left, what is missing and the share for one pulse. With 500 left,
        // health 950 of 1000 and a share of 0.1 that is 50.
        float sip = Math.Min(pool.Pool, Math.Min(carrier.MaxHealth - carrier.Health, carrier.MaxHealth * pool.Row.BuffEffectParam2));
        // Nobody is hurt enough to drink, so the pool waits for a later pulse.
        if (sip < 1 && pool.Pool >= 1)
        {
            return;
        }

        // A rest below 1 could never be drunk, so it counts as empty and the pool ends.
        pool.Pool = pool.Pool - sip is >= 1 and var left ? left : 0;
        Wounds.Heal(carrier, sip, pool.Row.ID);
        TellChange(carrier, pool, replaced: 0);
        if (pool.Pool == 0)
        {
            Remove(carrier, pool);
        }
    }

    /// <summary>
    /// Null says that useEffect names no buff, None that the buff was given.
    /// </summary>
    private ErrorId? UseItem(Player player, ItemMetaData item, C2S_ItemUse request)
    {
        if (_world.Content.Find<BuffMetaData>(item.useEffect) is not { } row)
        {
            return null;
        }

        // A potion is not wasted on the unhurt, and the next must wait until this one has faded.
        bool isPotion = new Buff(row, 0) { Giver = player }.ChangesHealth;
        if (isPotion && (player.Health >= player.MaxHealth || player.Combat.Buffs.Exists(buff => buff.Row == row)))
        {
            return ErrorId.NotNow;
        }

        Give(player, row, player);
        return ErrorId.None;
    }
}
