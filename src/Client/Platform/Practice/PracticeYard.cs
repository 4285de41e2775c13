/*
 * Plays the opening, which a press cuts short, and then reads the input once a frame. Space sends
 * "Whirl"; a press, or a button held while steering, casts a ray that picks an opponent or a goal
 * on the ground. Opponent and goal are set before the event is sent, because the graph's actions
 * read them from the hero. FadeGroup is a separate timeline clip.
 */
using Engine.Content;
using Engine.Interaction;
using Engine.Navigation;
using Engine.Physics;
using Engine.Rendering;
using Engine.Timelines;
using Engine.Ui;

namespace Client.Platform.Practice;

/// <summary>Runs the scene "Practice": plays its opening, and then turns the player's clicks into events of the hero's graph.</summary>
public sealed class PracticeYard : Component
{
    private const float FarthestFromMesh = 30;

    private bool _isSteering;

    public Sparrer Hero { get; set; } = null!;

    public Camera Camera { get; set; } = null!;

    public Timeline Opening { get; set; } = null!;

    public Template? Marker { get; set; }

    /// <summary>Asleep until the opening is over.</summary>
    public Node[] AfterOpening { get; set; } = [];

    protected override void OnStart() => Opening.Play(() =>
    {
        Camera.GetComponent<YardCamera>()!.Enabled = true;
        Array.ForEach(AfterOpening, node => node.SetActive(true));
    });

    protected override void OnFrame()
    {
        if (Opening.IsActive)
        {
            if (Input.ButtonPressed)
            {
                Opening.Stop();
            }
        }
        else if (Input.WasPressed(Key.Space))
        {
            // Otherwise a button still held would send "Go" in the next frame; now it takes a new
            // press.
            _isSteering = false;
            Hero.Mind.Send("Whirl");
        }
        else if (Input.ButtonPressed || (_isSteering && Input.ButtonHeld))
        {
            Point(Camera.ScreenPointToRay(Input.PointerPosition));
        }
    }

    private void Point(Ray ray)
    {
        // Only a new press can pick an opponent, so steering across one with the button held
        // starts no fight.
        var pointedAt = Input.ButtonPressed ? PhysicsWorld.Raycast(ray, layerMask: 1 << Layers.MONSTER)?.Node.GetComponent<Sparrer>() : null;
        // True for a miss and for a fallen sparrer, whose click then counts as one on the ground.
        _isSteering = pointedAt is not { IsStanding: true };
        if (!_isSteering)
        {
            Hero.Opponent = pointedAt;
            Hero.Mind.Send("Fight");
        }
        else if (PhysicsWorld.Raycast(ray, layerMask: 1 << Layers.GROUND) is { } ground && Navigator.Nearest(ground.Point, FarthestFromMesh) is { } goal)
        {
            (Hero.Goal, Hero.Opponent) = (goal, null);
            Hero.Mind.Send("Go");
            // The marker is for the press alone, not for each frame of holding.
            YardEffects.Show(Input.ButtonPressed ? Marker : null, goal);
        }
    }
}

/// <summary>Leads the alpha of the actor's group of widgets along a curve over the clip.</summary>
public sealed class FadeGroup : TimelineClip
{
    public Curve Alpha { get; set; } = new();

    protected override void OnProgress(float share) => Actor.GetComponent<Group>()!.Alpha = Alpha.Evaluate(share);
}
