/*
 * Subscribes to InputState.Sampled on construction and feeds each completed sample to one
 * PointerTrack per pointer; touch 0 shares the mouse's track, and each other finger keeps its own
 * by id.
 */
namespace Engine.Interaction;

/// <summary>Turns each frame's input into interface events: first the pointers', then the keyboard's.</summary>
internal sealed class EventRouter
{
    private readonly PointerTrack _mouse = new(0);
    private readonly Dictionary<int, PointerTrack> _fingers = [];

    public EventRouter() => Services.Get<InputState>().Sampled += Route;

    private void Route()
    {
        _mouse.MoveTo(Input.PointerPosition);
        foreach (var touch in Input.Touches)
        {
            var track = touch.Id == 0 ? _mouse : Finger(touch);
            track.Follow(touch);
            // Follow comes first so that the track gets the release before it leaves. Touch 0 is
            // left out because the mouse still points somewhere after its button is up.
            if (touch is { Id: not 0, Stage: TouchStage.Ended })
            {
                track.Leave();
            }
        }

        if (Input.Wheel != Vector2.Zero)
        {
            _mouse.Scroll(Input.Wheel);
        }

        Services.Get<FocusKeeper>().RouteKeys();
    }

    private PointerTrack Finger(Touch touch)
    {
        if (!_fingers.TryGetValue(touch.Id, out var track))
        {
            _fingers[touch.Id] = track = new(touch.Id);
        }

        track.MoveTo(touch.Position);
        return track;
    }
}
