/*
 * Sets up a quiet stretch of the valley in which a test plays the server's part towards the
 * client's monsters. The constructor starts a Game, clears the server's own monsters away and
 * begins to record the notifications asked for in Heard. Announce and Spawn then bring in monsters
 * that have no counterpart on the server, and Remove, Strike and Cast hand the client the messages
 * that a server would send about them. Disposing the Meadow disposes its Game.
 */
using Client.Monsters;
using message;

namespace Play.Tests.Monsters;

/// <summary>A hero on level, empty ground, and monsters that only the client knows, so that the test can speak for the server.</summary>
internal sealed class Meadow : IDisposable
{
    public const int Frog = 101;
    public const int Boar = 102;
    public const int Turtle = 105;
    public const int Herb = 301;

    /// <summary>
    /// Raised before use, so the first monster gets number 101.
    /// </summary>
    private int _lastNumber = 100;

    public Meadow(params string[] notifications)
    {
        Game = new Game(new HeroSetup { Quest = 4, Copy = 2, At = (-190, 196) });
        Base.RegisterNotification(new Node("Witness").Add(new Witness(Heard)), notifications);

        // The valley's own monsters would stand in the same queue.
        foreach (var thing in Game.OnServer.Room.Objects.Where(thing => ObjectIds.IsMonster(thing.Id)).ToArray())
        {
            // Removing changes the room's objects, so the loop runs over a copy.
            Game.OnServer.Room.Remove(thing);
        }

        Game.Run(5);
        // Drops what was heard during the set-up, so that a test starts with an empty list.
        Heard.Clear();
    }

    public static MonsterProxy Monsters => ProxyUtil.MonsterProxy!;

    public Game Game { get; }

    public List<(string Name, object? Body)> Heard { get; } = [];

    /// <summary>
    /// The number starts at bit 18 and the type at bit 14, with the lowest 14 bits left at 0.
    /// Number 101 gives 101 * 262144 = 26476544, plus the type times 16384.
    /// </summary>
    public static int IdOf(int number) => number << 18 | (int)EntityType.MONSTER << 14;

    public static S2C_AddMonster Describe(int rowId, Vector3 at, int id, ulong owner = 0)
    {
        var info = new XMonsterInfo { objectId = (uint)id, monsterMetaId = rowId, masterId = owner, masterName = "Lan", posX = at.X, posY = at.Y, posZ = at.Z };
        (AttributeType Type, float Value)[] attributes =
            [(AttributeType.CUR_HP, 100), (AttributeType.MAX_HP, 100), (AttributeType.MOVE_SPEED, 4), (AttributeType.ACCURACY, 1e6f)];
        info.attrInfo.AddRange(attributes.Select(entry => new XAttributeInfo { attrType = (uint)entry.Type, attrValue = entry.Value }));
        return new() { monsterID = (uint)id, monsterInfo = info };
    }

    /// <summary>On the ground, so far from the hero.</summary>
    public Vector3 At(float x, float z) => Game.OnServer.Room.OnGround(Game.Body.Transform.Position + new Vector3(x, 0, z))!.Value;

    /// <summary>The message leaves with the next step.</summary>
    public int Announce(int rowId, Vector3 at, int? id = null, ulong owner = 0)
    {
        // A caller may name an id itself, for instance to announce the same monster twice; only
        // without one is a new number used up.
        id ??= IdOf(++_lastNumber);
        Game.OnServer.Send(Describe(rowId, at, id.Value, owner));
        return id.Value;
    }

    public Monster Spawn(int rowId, float x, float z)
    {
        int id = Announce(rowId, At(x, z));
        // Announcing only sends the message, so the monster can't be fetched before the client has
        // taken it in.
        Game.RunUntil(() => Monsters.MonsterIsExistedInNetMode(id));
        Game.Run(0.3f);
        return Monsters.GetMonster(id, true)!;
    }

    public void Remove(int id) => Game.Receive(new S2C_RemoveObject { objectID = (uint)id });

    public void Strike(Monster monster)
    {
        var at = monster.Transform.Position;
        float heading = NavMeshUtil.CalcHeading(Game.Body.Transform.Position - at);
        // Repeats the place where the monster already stands, so it only turns to the hero and
        // strikes.
        Game.Receive(new S2C_SyncAnimator
        {
            objectID = (uint)monster.ObjID,
            animatorParamName = "Attack",
            animatorParamValue = true,
            curX = at.X,
            curY = at.Y,
            curZ = at.Z,
            curHeading = heading,
        });
    }

    public void Cast(Monster monster, int skillId) =>
        Game.Receive(new S2C_UseSkill { objectId = monster.ObjID, skillId = skillId, targetId = Game.OnServer.Id });

    /// <summary>The states that its animator goes through in that time.</summary>
    public List<string> Watch(Monster monster, float seconds, Action? eachFrame = null)
    {
        List<string> states = [];
        for (int frame = 0; frame < seconds * Game.FrameRate; frame++)
        {
            string state = monster.Animator!.Controller!.StateNames().First(monster.Animator.CurrentState().Is);
            // Adds a state only when it differs from the last, so Idle, Idle, Attack, Idle becomes
            // three entries. On the empty list the last is null, and the first state goes in.
            states.AddRange(states.LastOrDefault() == state ? [] : [state]);
            // Runs after the state is read and before the step, so what it causes shows in the
            // next frame at the earliest.
            eachFrame?.Invoke();
            Game.Step();
        }

        return states;
    }

    public void Dispose() => Game.Dispose();

    private sealed class Witness(List<(string, object?)> heard) : View
    {
        public override void OnNotification(INotification notification) => heard.Add((notification.Name, notification.Body));
    }
}
