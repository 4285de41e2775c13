/*
 * Checks how a monster steered by server messages moves, strikes, flinches, dies and is reused on
 * the client. Most tests spawn one through Meadow, feed the game messages such as S2C_SyncPos or
 * S2C_CreatureDie, and compare the animation states that Watch collects with an exact sequence.
 * The two tests at the end look at the hero instead: whether blows and skills reach them, and
 * whether a monster whose body comes late still does. Frame rate is set explicitly where a result
 * depends on it.
 */
using Engine.Rendering;
using message;

namespace Play.Tests.Monsters;

public sealed class RemoteMonsterTests : IDisposable
{
    /// <summary>
    /// The two names are the notifications that Meadow listens for; what it catches is read back
    /// from Heard in the movement test.
    /// </summary>
    private readonly Meadow _meadow = new("OtherEntityIsMoving", "OtherEntityIsStopped");

    private Game Game => _meadow.Game;

    public void Dispose() => _meadow.Dispose();

    [Fact]
    public void It_finishes_its_leg_takes_only_the_newest_next_and_flinches_only_when_it_stands()
    {
        var boar = _meadow.Spawn(Meadow.Boar, -4, -4);
        var (a, b, c) = (_meadow.At(0, -4), _meadow.At(4, -4), _meadow.At(0, -1));
        // The three targets arrive with no frame between them. The boar is already bound for a, b
        // is overwritten while it waits, and c is the next leg taken.
        foreach (var to in new[] { a, b, c })
        {
            Game.Receive(new S2C_SyncPos { objectID = boar.ObjID, toX = to.X, toZ = to.Z });
        }

        List<Vector3> way = [];
        var states = _meadow.Watch(boar, 3, () =>
        {
            way.Add(boar.Transform.Position);
            // A flinch is asked for again and again on the way, lifting and plain by turns, and
            // must change nothing while the boar runs. Asking stops half a metre before c, since a
            // flinch would take effect once the boar stands.
            if (Vector3.Distance(way[^1], c) > 0.5f)
            {
                boar.HitReact(isLift: way.Count % 2 == 0);
            }
        });

        Assert.Equal(["Run", "Idle"], states);
        Assert.Contains(way, point => Vector3.Distance(point, a) < 0.05f);
        // The way from a to c stays at least 4 m from b, so a limit of 3.5 m catches any step
        // towards the skipped target.
        Assert.DoesNotContain(way, point => Vector3.Distance(point, b) < 3.5f);
        Assert.True(Vector3.Distance(way[^1], c) < 0.05f);
        // One start and one stop for two legs: turning at a must not be reported as a halt.
        Assert.Equal(["OtherEntityIsMoving", "OtherEntityIsStopped"], _meadow.Heard.Where(note => Equals(note.Body, boar.ObjID)).Select(note => note.Name));

        boar.HitReact(isLift: true);
        // The lifted flinch does not play from its beginning but enters its clip at 40 percent,
        // already in the same call.
        Assert.Equal(0.4f, boar.Animator!.CurrentState().NormalizedTime, 0.001f);
        Assert.Equal(["HitLift", "HitLiftDown", "GetUp", "Idle"], _meadow.Watch(boar, 3));
    }

    [Fact]
    public void One_message_gives_one_whole_blow_or_skill_at_any_frame_rate_and_death_cuts_in()
    {
        var turtle = _meadow.Spawn(Meadow.Turtle, 6, 0);
        // A frame lasts about 67 ms at 15 per second and 17 ms at 60. A state entered twice or
        // skipped because of the longer step would show up in the sequence.
        foreach (int rate in new[] { 15, 30, 60 })
        {
            Game.FrameRate = rate;
            _meadow.Strike(turtle);
            Assert.Equal(["Idle", "Attack", "Idle"], _meadow.Watch(turtle, 4));
            _meadow.Cast(turtle, 6051);
            Assert.Equal(["Idle", "Skill1", "Strike1", "Idle"], _meadow.Watch(turtle, 6));
        }

        // An announced skill is not interrupted.
        var at = turtle.Transform.Position;
        Game.Receive(new S2C_ReadyForSkill { objectId = turtle.ObjID, skillId = 6051, ready = true, curX = at.X, curY = at.Y, curZ = at.Z });
        turtle.HitReact(isLift: true);
        _meadow.Cast(turtle, 6051);
        Assert.Equal(["Idle", "Skill1", "Strike1", "Idle"], _meadow.Watch(turtle, 6));
        Game.Receive(new S2C_ReadyForSkill { objectId = turtle.ObjID, skillId = 6051, curX = at.X, curY = at.Y, curZ = at.Z });

        _meadow.Cast(turtle, 6051);
        Game.Run(1);
        // Death arrives one second into the cast, and the blow after it must not bring the turtle
        // out of the Death state.
        Game.Receive(new S2C_CreatureDie { objectID = turtle.ObjID, srcObjectID = Game.OnServer.Id });
        _meadow.Strike(turtle);
        Assert.Equal(["Death"], _meadow.Watch(turtle, 3));
        var skin = turtle.Node.GetComponentInChildren<SkinnedRenderer>()!;
        Assert.All(skin.Materials, material => Assert.Equal("Kit/Dissolve", material.Shader.Name));

        // The body is used again, also when it left before it had begun to dissolve.
        _meadow.Remove(turtle.ObjID);
        Assert.Same(turtle, _meadow.Spawn(Meadow.Turtle, 6, 0));
        // Death and removal come without a frame between them, so the body returns to the pool
        // before its dissolve starts. Watching it for three seconds after reuse, as long as the
        // dissolve was given above, would reveal one still pending from the earlier life.
        Game.Receive(new S2C_CreatureDie { objectID = turtle.ObjID, srcObjectID = Game.OnServer.Id });
        _meadow.Remove(turtle.ObjID);
        Assert.Same(turtle, _meadow.Spawn(Meadow.Turtle, 6, 0));
        Assert.Equal(["Idle"], _meadow.Watch(turtle, 3));
        Assert.DoesNotContain(skin.Materials, material => material.Shader.Name == "Kit/Dissolve");
    }

    [Fact]
    public void A_knock_back_is_a_damped_slide_of_at_most_ten_metres()
    {
        var boar = _meadow.Spawn(Meadow.Boar, -3, -2);
        var goal = _meadow.At(0, -2);
        Game.FrameRate = 60;

        Meadow.Monsters.HandleBeatBack(boar.ObjID, goal, 270);

        Assert.Equal(270, boar.Transform.EulerAngles.Y, 0.01f);
        // Metres left after each frame of a 3 m slide. The moves grow from 0.185 m in the first
        // frame to 0.901 m in the fifth, and the figures hold only at the 60 frames per second set
        // above.
        foreach (float left in new[] { 2.815f, 2.560f, 2.189f, 1.612f, 0.711f })
        {
            Game.Step();
            Assert.Equal(left, (goal - boar.Transform.Position).Flat.Length(), 0.005f);
        }

        Game.Run(0.2f);
        var rest = boar.Transform.Position;
        // The squared offset is compared with 100, so ten metres is the limit: 10.5 squared is
        // 110.25, and the call is refused without moving the boar at all.
        Meadow.Monsters.HandleBeatBack(boar.ObjID, rest + new Vector3(10.5f, 0, 0), 0);
        Game.Run(0.2f);
        Faults.AssertLogged("HandleBeatBack failed. offsetSQR > 100.");
        Assert.Equal(rest, boar.Transform.Position);
    }

    [Fact]
    public void Every_blow_and_skill_of_every_monster_reaches_a_hero_who_stays_and_a_warning_leaves_time_to_go()
    {
        var (content, home) = (Game.Server.World.Content, Game.Body.Transform.Position);
        // Sent is emptied first, so that a hit from an earlier deed cannot count for this one. The
        // answer is whether the client reported skill damage within the given seconds.
        bool Hurts(Action deed, float seconds)
        {
            Game.Sent.Clear();
            deed();
            Game.Run(seconds);
            return Game.Sent.OfType<C2S_SkillDamageInfo>().Any();
        }

        foreach (var row in content.Rows<MonsterMetaData>().Where(row => row.ID is > 100 and <= 110))
        {
            // The blow is tried from exactly its attack distance; the skills below start 0.3 m
            // inside theirs.
            var monster = _meadow.Spawn(row.ID, 0, -content.Row<SkillMetaData>(row.attackID).attackDis);
            Assert.True(Hurts(() => _meadow.Strike(monster), 2.5f), $"The blow of {row.name} misses.");
            _meadow.Remove(monster.ObjID);
            foreach (var skill in row.Skill!.Concat(row.conditionSkill?.Values.Take(1) ?? []).Select(content.Row<SkillMetaData>))
            {
                monster = _meadow.Spawn(row.ID, 0, 0.3f - skill.attackDis);
                Assert.True(Hurts(() => _meadow.Cast(monster, skill.skillID), skill.exitTime + 0.6f), $"{skill.skillName} misses.");
                // Skills with more than one first act are those with a warning. The second cast is
                // still running when the hero steps about 6.4 m aside, so both checks belong to
                // the same cast and their order matters. The hero then goes back, because the next
                // monster is placed for that spot.
                if (skill.firstAct!.Count > 1)
                {
                    Assert.False(Hurts(() => _meadow.Cast(monster, skill.skillID), 2.3f), $"{skill.skillName} comes too soon.");
                    Assert.False(Hurts(() => Game.Put(home.X + 5, home.Z + 4), 2), $"{skill.skillName} reaches too far.");
                    Game.Put(home.X, home.Z);
                }

                _meadow.Remove(monster.ObjID);
            }
        }
    }

    [Fact]
    public void One_that_gets_its_body_only_after_its_run_up_comes_to_where_it_strikes_from()
    {
        // They all wait in one queue, and it is the last.
        for (int i = 0; i < 25; i++)
        {
            _meadow.Announce(Meadow.Frog, _meadow.At(-8, -8));
        }

        var hero = Game.OnServer;
        var row = Engine.Content.Copier.Clone(Game.Server.World.Content.Row<MonsterMetaData>(Meadow.Boar));
        // Without skills the boar can only use its blow, which is what the test waits for. The
        // list is emptied on a copy, so the row in the shared content keeps its skills.
        row.Skill = [];
        var boar = Server.Spawner.Spawn(hero.Room, row, new(_meadow.At(7, 0), 0));
        boar.Provoke(hero, Server.Reaction.None);
        Game.RunUntil(() => Game.Heard.OfType<S2C_SyncAnimator>().Any(blow => blow.objectID == boar.Id));
        // Guards the setup: if the body already existed when the blow was announced, the queue
        // would have been too short and the test would prove nothing.
        Assert.False(Meadow.Monsters.MonsterIsExistedInNetMode(boar.Id));

        Game.RunUntil(() => Meadow.Monsters.MonsterIsExistedInNetMode(boar.Id));
        Game.RunUntil(() => hero.Health < hero.MaxHealth, 8);
    }
}
