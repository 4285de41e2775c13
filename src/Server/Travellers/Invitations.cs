namespace Server;

/// <summary>Travellers say yes to everything, and keep two factions going that one can join or fall out with.</summary>
internal static class Invitations
{
    /// <summary>The request that accepts the invitation; null for a record that is none.</summary>
    public static object? Accept(object record) => record switch
    {
        S2C_NotifyInviteJoinTeam offer => new C2S_HandleInviteJoinTeam { inviterGuid = offer.inviterGuid, result = true },
        S2C_FactionInviteNotify offer => new C2S_FactionInviteRespond { inviterGuid = offer.inviterGuid, agreed = true },
        S2C_FactionApplyListUpdate { members: [var applicant] } => new C2S_FactionApplyOperate { characterGuid = applicant.guid, agreed = true },
        S2C_MarriageProposal offer => new C2S_MarriageProposal { suitorGuid = offer.suitorGuid, result = true },
        _ => null,
    };

    /// <summary>From the last backwards, two to a faction; whoever has one from an earlier run keeps it, by its name in this run's language.</summary>
    public static void FoundFactions(Factions factions, IReadOnlyList<Player> travellers, TravellerNames names)
    {
        foreach (var chief in travellers.Where(traveller => factions.Of(traveller)?.Chief == traveller.Hero.Guid))
        {
            factions.Rename(factions.Of(chief)!, names.Translate(factions.Of(chief)!.Name));
        }

        foreach (var (name, pair) in names.Factions.Zip(travellers.Reverse().Chunk(2)))
        {
            if (factions.Found(pair[0], name) == ErrorId.None && pair is [var chief, var second])
            {
                factions.Join(second, factions.Of(chief)!);
            }
        }
    }
}
