/*
 * Checks two promises the other tests build on: a game with a fixed seed repeats itself exactly,
 * and an exception thrown in a component's hook makes the running test fail. Traffic plays one
 * minute and returns its messages as text for comparison.
 */
using Engine.Interaction;
using Server;

namespace Play.Tests;

/// <summary>What every other test takes for granted.</summary>
public sealed class RigTests
{
    [Fact]
    public void The_same_seed_gives_the_same_minute_of_fighting_among_travellers_and_another_seed_does_not()
    {
        string[] first = Traffic(seed: 5);

        // Without a kill in the recording, two equal runs would prove little about fighting.
        Assert.Contains(first, packet => packet.StartsWith("S2C_CreatureDie"));
        Assert.Equal(first, Traffic(seed: 5));
        Assert.NotEqual(first, Traffic(seed: 6));
    }

    [Fact]
    public void An_exception_in_a_hook_is_held_against_the_test()
    {
        using var host = new HeadlessHost();
        new Node().AddComponent<Faulty>();

        host.Step();

        Assert.Single(Faults.Unexpected());
        Assert.ThrowsAny<Xunit.Sdk.XunitException>(() => new Faults.FailTheTestAttribute().After(null!));
    }

    private static string[] Traffic(int seed)
    {
        using var game = new Game(new() { Quest = 4, Copy = 2, At = (-202, 226) }, seed, options => options with { Travellers = 8 });
        game.Press(Key.G);
        game.Run(60);
        // Drops what was sent before entering the game, then adds all that was heard. The encoded
        // bytes as hex make records compare by content.
        return [.. game.Sent.SkipWhile(request => request is not message.C2S_EnterGame).Concat(game.Heard)
            .Select(record => $"{record.GetType().Name} {Convert.ToHexString(Broadcaster.Encode(record))}")];
    }

    private sealed class Faulty : Component
    {
        protected override void OnFrame() => throw new InvalidOperationException();
    }
}
