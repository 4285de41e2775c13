/*
 * Starts the client's facade, then puts one trigger sphere on each of the 32 layers, all at the
 * same place, so that only the layer rules set up by the start can keep two apart. One fixed step
 * lets them meet, and each Ear adds its pair of layers to one shared list.
 */
using Engine.Physics;

namespace Client.Tests.Framework;

public sealed class LayerTests
{
    [Fact]
    public void After_start_up_blows_and_missiles_touch_their_victims_and_nothing_else_touches()
    {
        Faults.Expect("'_rootCanvas' is null.", "CreatePanel failed", "RootCanvasTF is null.", "Can not find CutsceneCamera");
        using var client = new TestClient();
        List<(int, int)> met = [];
        client.Facade.StartUp();
        for (int layer = 0; layer < 32; layer++)
        {
            new Node { Layer = layer }.Add(new SphereCollider { IsTrigger = true }).Node.Add(new Ear(met));
        }

        client.Host.Step(Time.FixedStep);

        // A meeting can be heard from both sides, as (10, 12) and (12, 10); keeping the ascending
        // pair counts it once.
        Assert.Equal([(10, 12), (10, 13), (10, 15), (11, 13), (12, 23), (13, 23), (15, 23)], met.Where(pair => pair.Item1 < pair.Item2).Order());
    }

    private sealed class Ear(List<(int, int)> met) : Component, ITriggerListener
    {
        public void OnTriggerEnter(Collider other) => met.Add((Node.Layer, other.Node.Layer));
    }
}
