/*
 * Checks how SingletonMono finds or creates its instance and when that instance ends: at a scene
 * change, beside a second one, and while the program quits. Lone is the component under test.
 */
namespace Client.Tests.Framework;

public sealed class SingletonTests : IDisposable
{
    private readonly TestClient _client = new();

    public void Dispose() => _client.Dispose();

    [Theory]
    [InlineData(null, false, true)]
    [InlineData(null, true, false)]
    [InlineData(SingletonType.GlobalInstance, true, true)]
    [InlineData(SingletonType.GlobalInstanceDataSpecify, true, true)]
    [InlineData(SingletonType.GlobalInstanceDataSpecify, false, false)]
    [InlineData(SingletonType.PerSceneInstance, false, false)]
    public void The_singleton_type_decides_whether_an_instance_outlives_its_scene(SingletonType? type, bool inScene, bool outlives)
    {
        // A null leaves SingletonType untouched, so these rows test the behaviour without a
        // choice.
        if (type is { } chosen)
        {
            Lone.SingletonType = chosen;
        }

        // Reading Instance creates the object if none was placed. Both kinds end up below
        // [Singletons], as the paths show.
        var instance = inScene ? new Node("Placed").AddComponent<Lone>() : Lone.Instance!;
        Assert.Same(instance, Lone.Instance);
        Assert.Equal(inScene ? "[Singletons]/Placed" : "[Singletons]/(singleton) Lone", instance.Node.Path);

        Scenes.Offer("Next", () => []);
        Scenes.Load("Next");
        Assert.Equal(outlives, Lone.Instance == instance);
        // Where the old instance was lost with its scene, reading Instance must supply a new,
        // living one.
        Assert.True(Lone.Instance.IsAlive());
    }

    [Fact]
    public void Of_two_in_a_scene_the_first_is_used_and_after_quitting_none()
    {
        LogManager.IsDebug = true;
        var first = new Node().AddComponent<Lone>();
        new Node().AddComponent<Lone>();
        Assert.Same(first, Lone.Instance);
        _client.AssertLogged("there should never be more than 1 singleton!");

        _client.Host.Dispose();
        // The object is destroyed by now, but its flag can still be read.
        Assert.True(first.SawNoInstanceAtItsEnd);
    }

    private sealed class Lone : SingletonMono<Lone>
    {
        public bool SawNoInstanceAtItsEnd { get; private set; }

        /// <summary>
        /// Instance is read during destruction because that is when a getter that creates on demand
        /// could bring the singleton back to life.
        /// </summary>
        protected override void OnDestroy() => SawNoInstanceAtItsEnd = Application.IsQuitting && Instance is null;
    }
}
