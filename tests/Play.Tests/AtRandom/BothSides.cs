/*
 * Compares the server's state with what the client's scripts, scene and proxies hold, and yields
 * one sentence for each difference, so an empty sequence means agreement. RandomGame.ComeToRest
 * asks again and again until nothing is left, and tells only sentences that were not there the
 * time before. It asks only when the hero is at rest and the link is not silent, as changes under
 * way would show as differences.
 */
using Client.Entities;

namespace Play.Tests.AtRandom;

/// <summary>What server and client must agree on whenever nothing is under way.</summary>
internal static class BothSides
{
    private const float NearEnough = 4;

    /// <summary>
    /// Must list the same values in the same order as the server's array below, since the two are
    /// compared as one text.
    /// </summary>
    private const string AsTheScriptsHaveIt = """
        local Hero, Quests, Team, Mount, World, Faction = require "Logic/Hero", require "Logic/Story/Quests", require "Logic/Team", require "Logic/Mount", require "Logic/World", require "Logic/Faction"
        return table.concat({ World.copyId, Hero.level, Hero.experience, math.floor(Hero.health + 0.5), Quests.id or 0, Quests.progress or 0, #Team.members, tostring(Team.IsLeader()), tostring(Mount.IsRiding()), tostring(Faction.info ~= nil) }, ", ")
        """;

    public static IEnumerable<string> Differences(RandomGame it)
    {
        var (player, hero, team, body) = (it.Hero, it.One.Hero, it.World.Teams.Of(it.Hero), it.Game.Body);
        // Booleans are written as lower-case words to match Lua's tostring. A hero in copy 1 at
        // level 12 with 300 experience, 250 health and nothing else gives "1, 12, 300, 250, 0, 0,
        // 0, false, false, false".
        object[] truth =
        [
            player.Room.Copy.ID, hero.Level, hero.Experience, MathF.Round(player.Health), hero.Quest.Id, hero.Quest.Progress, team?.Members.Count ?? 0,
            team?.Leader == player ? "true" : "false", player.Ridden is null ? "false" : "true", it.World.Factions.Of(player) is null ? "false" : "true",
        ];
        var (server, client) = (string.Join(", ", truth), (string)LuaManager.State!.DoString(AsTheScriptsHaveIt)!);
        if (server != client)
        {
            yield return $"Of place, level, experience, health, quest, team, mount and faction the server has {server}, and the client {client}.";
        }

        foreach (var item in hero.Items.Where(item => Convert.ToInt32(LuaManager.State.DoString($"return require('Logic/Inventory').Count({item.Id})")) != item.Count))
        {
            yield return $"Of item {item.Id} the server has {item.Count}, and the client not.";
        }

        if ((body.Transform.Position - player.Position).Flat.Length() > NearEnough)
        {
            yield return $"The hero stands at {player.Position} for the server, and at {body.Transform.Position} for the client.";
        }

        // Whatever the server believes to have shown.
        var others = player.Room.Objects.Where(thing => thing is Server.Creature { IsDead: false } or Server.Npc && thing != player && thing.IsThereFor(player));
        // Things at or beyond the sight range may lack a body.
        foreach (var thing in others.Where(thing => player.DistanceTo(thing) < Server.Sight.Range && EntityUtil.GetEntity(thing.Id) is null))
        {
            yield return $"{thing.GetType().Name} {thing.Id} at {thing.Position} has no body.";
        }

        // The other way round: bodies of living monsters and of players whose id the hero's room
        // does not know. Distance does not matter here.
        var bodies = (ProxyUtil.MonsterProxy!.GetAllMonster() ?? []).Where(monster => monster.EntityBasicInfo is { IsDead: false }).Concat<Entity>(ProxyUtil.PlayerProxy!.GetAllPlayers());
        foreach (var ghost in bodies.Where(one => player.Room.Objects.All(thing => thing.Id != one.ObjID) && player.Room.Players.All(other => other.Id != one.ObjID)))
        {
            yield return $"{ghost.Name} has a body, and is not there.";
        }
    }
}
