/*
 * Plays one scripted client that walks a line, strikes, pings and records what the server sends
 * back. EnterAsync must finish first, as it sets the client and the Id; PlayAsync then runs two
 * activities side by side. Act sends on each timer beat, while ListenAsync receives, keeps the
 * list of monsters and counts. Step delays are measured across walkers: the receiver looks up the
 * sender in the shared table and reads the time the sender noted.
 */
using System.Collections.Concurrent;
using System.Diagnostics;
using System.Net.Sockets;
using Fixtures;
using message;
using Message;
using Server;

namespace Bench;

/// <summary>One of the crowd: it paces up and down with five steps a second, pings, and strikes whatever monster is near.</summary>
internal sealed class CrowdWalker(string name, ulong guid, Vector3 from, Vector3 to, bool isTimingSteps)
{
    private const int Spear = 1001;
    private const int StepsBetweenBlows = 3;
    /// <summary>
    /// At 200 ms a step this is a ping every 3 s, and a blow is tried every 0.6 s.
    /// </summary>
    private const int StepsBetweenPings = 15;
    private const float Reach = 7;

    private static readonly TimeSpan Step = TimeSpan.FromMilliseconds(200);

    // A step's heading is its number, by which a neighbour finds out when it was sent.
    private readonly long[] _sentAt = new long[360];
    /// <summary>
    /// Concurrent because ListenAsync changes it while Act searches it.
    /// </summary>
    private readonly ConcurrentDictionary<int, Vector3> _monsters = [];
    private ScriptedClient _client = null!;

    public int Id { get; private set; }

    public bool IsCounting { get; set; }

    public List<double> StepTimes { get; } = [];

    public int Hits { get; private set; }

    public int PutBack { get; private set; }

    public async Task EnterAsync(int loginPort)
    {
        (_client, _) = await ScriptedClient.AtGatewayAsync(loginPort, name);
        Id = (await _client.EnterGameAsync(guid)).OfType<S2C_CharacterBasicInfo>().Single().basicInfo!.objectID;

        // All is read, but decoding everybody's steps a thousand times over would take the machine from the server.
        _client.Wants = code => code is MessageCode.S2C_AddMonster or MessageCode.S2C_RemoveObject or MessageCode.S2C_CreatureDie
            or MessageCode.S2C_RoleHPChange or MessageCode.S2C_TransferMap || (isTimingSteps && code == MessageCode.S2C_SyncPos);
    }

    public async Task PlayAsync(Dictionary<int, CrowdWalker> everybody, double phase, CancellationToken end)
    {
        using var client = _client;
        var listening = ListenAsync(everybody);
        // Spreads the walkers over one ping interval: a phase of 0.5 waits 1.5 s, so they don't
        // all send at once.
        await Task.Delay(Step * StepsBetweenPings * phase, CancellationToken.None);
        using var steps = new PeriodicTimer(Step);
        try
        {
            client.Send(new C2S_EnterScene());
            for (int step = 1; await steps.WaitForNextTickAsync(end); step++)
            {
                Act(step);
            }
        }
        catch (Exception fault) when (end.IsCancellationRequested && fault is OperationCanceledException or SocketException)
        {
            // The listener runs until the connection ends, so the counts are complete when
            // PlayAsync returns.
            await listening;
        }
    }

    private void Act(int step)
    {
        // Step 3 is halfway, step 6 at the far end, step 9 halfway back; a round takes 12 steps or
        // 2.4 s.
        var at = Vector3.Lerp(from, to, Maths.PingPong(step, 6) / 6);
        // Noted before sending, so that no neighbour can look for it too early. A slot is
        // overwritten after 360 steps, 72 s, far longer than a step should travel.
        _sentAt[step % 360] = Stopwatch.GetTimestamp();
        _client.Send(new C2S_SyncPos { curX = at.X, curY = at.Y, curZ = at.Z, curHeading = step % 360 });
        // With no monster in reach, FirstOrDefault yields key 0, which the pattern rejects.
        // Distance is to where the monster was announced.
        if (step % StepsBetweenBlows == 0 && _monsters.FirstOrDefault(monster => monster.Value.DistanceTo(at) < Reach).Key is not 0 and int victim)
        {
            _client.Send(new C2S_CastSkill { skillId = Spear, targetId = victim });
            _client.Send(new C2S_SkillDamageInfo { attackerId = Id, skillId = Spear, targetInfos = { new() { targetId = (uint)victim, damageId = $"{Spear}" } } });
        }

        if (step % StepsBetweenPings == 0)
        {
            _client.Send(new C2S_Ping());
        }
    }

    private async Task ListenAsync(Dictionary<int, CrowdWalker> everybody)
    {
        while (await _client.ReceiveAsync() is { } record)
        {
            switch (record)
            {
                case S2C_AddMonster { monsterInfo: { race: 1 } info } news:
                    _monsters[(int)news.monsterID] = new(info.posX, info.posY, info.posZ);
                    break;
                case S2C_RemoveObject or S2C_CreatureDie:
                    // Both records end a monster's entry; ids that were never stored are ignored.
                    _monsters.TryRemove((record as S2C_CreatureDie)?.objectID ?? (int)((S2C_RemoveObject)record).objectID, out _);
                    break;
                // Only losses that name this walker count, so a message sent to several walkers is
                // not added up by each.
                case S2C_RoleHPChange { blood: < 0 } hit when IsCounting && hit.objectId == Id:
                    Hits++;
                    break;
                case S2C_TransferMap:
                    // Counted during the warm-up as well, unlike hits and step times.
                    PutBack++;
                    break;
                case S2C_SyncPos news when IsCounting && everybody.TryGetValue(news.objectID, out var neighbour):
                    // The heading comes back as a float, so it is rounded to the step's slot; 360
                    // wraps to 0.
                    StepTimes.Add(Stopwatch.GetElapsedTime(neighbour._sentAt[(int)MathF.Round(news.curHeading) % 360]).TotalMilliseconds);
                    break;
            }
        }
    }
}
