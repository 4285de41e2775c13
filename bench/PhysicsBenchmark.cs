/*
 * Times a fixed step of physics in which 200 fighters, crowded at random, each swing a trigger box
 * through the others. Each blade is a child of its fighter, and Step turns them all before it
 * steps the host.
 */
using Engine.Physics;

namespace Bench;

internal sealed class PhysicsBenchmark : IBenchmark
{
    private const int Fighters = 200;

    public string Name => "physics";

    // A crowd of 30 × 30 m in which everybody whirls a blade.
    public IEnumerable<Figure> Run()
    {
        using var host = new HeadlessHost();
        // Blades are on layer 1 and fighters on layer 2, so this pair has to meet for the triggers
        // to find bodies.
        PhysicsWorld.Meet(1, 2);
        var blades = new Transform[Fighters];
        for (int i = 0; i < Fighters; i++)
        {
            var fighter = new Node { Layer = 2, Transform = { Position = new Vector3(Rng.Range(0f, 30), 0, Rng.Range(0f, 30)) } };
            fighter.Add(new Body { IsKinematic = true });
            fighter.AddComponent<CharacterCollider>();
            var blade = new Node("Blade", fighter) { Layer = 1 };
            blades[i] = blade.Add(new BoxCollider { IsTrigger = true, Center = new Vector3(0, 1, 1.2f), Size = new Vector3(0.3f, 0.3f, 2) }).Transform;
        }

        yield return Figure.AtMost("a fixed step of 200 moving triggers against 200 bodies", Measure.Microseconds(50, Step), 1000, "µs");
        yield return Figure.AtMost("allocated by it", Measure.Bytes(200, Step), 0, "B");

        void Step()
        {
            foreach (var blade in blades)
            {
                // Fifteen degrees a step bring a blade round in 24 steps, so none is ever at rest.
                blade.Rotate(new Vector3(0, 15, 0));
            }

            host.Step(Time.FixedStep);
        }
    }
}
