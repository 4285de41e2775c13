/*
 * Turns one pointer's positions and touch stages into the events that nodes hear, all carried by a
 * single reused record. The caller must give the new position with MoveTo before Follow or Scroll,
 * since both act on the node that hovering last stored in the record. Follow then presses, moves
 * or releases: the press picks its targets, movement may turn it into a drag, and the release
 * sends the closing events and clears those targets.
 */
using static Engine.Interaction.UiEventKind;

namespace Engine.Interaction;

/// <summary>
/// One pointer's events. The targets of a press are chosen when it begins and kept until it ends,
/// wherever the pointer goes and whatever is drawn by then.
/// </summary>
internal sealed class PointerTrack(int id)
{
    /// <summary>Pixels that a press may wander and still be a click.</summary>
    public const float DragThreshold = 6;

    private const float DoubleClickSeconds = 0.4f;

    private readonly UiEvent _event = new() { PointerId = id };
    /// <summary>
    /// Ancestors stand before their descendants, so Hover walks it backwards to leave the innermost
    /// node first.
    /// </summary>
    private readonly List<Node> _hovered = [];
    private float _lastPressTime = float.NegativeInfinity;

    public void MoveTo(Vector2 position)
    {
        _event.Position = position;
        _event.Delta = default;
        Hover(Surface.Hit(position));
    }

    public void Leave() => Hover(null);

    public void Follow(Touch touch)
    {
        _event.Delta = touch.Delta;
        if (touch.Stage == TouchStage.Began)
        {
            Press();
            return;
        }

        // Comes before the release, so that movement in the final frame can still begin or
        // continue a drag.
        if (touch.Delta != Vector2.Zero)
        {
            Move();
        }

        if (touch.Stage == TouchStage.Ended)
        {
            Release();
        }
    }

    public void Scroll(Vector2 notches)
    {
        _event.Direction = notches;
        _event.Hit.NearestFor(UiEventKind.Scroll).Tell(UiEventKind.Scroll, _event);
    }

    /// <summary>A node is hovered as long as the pointer is over it or one of its descendants.</summary>
    private void Hover(Node? hit)
    {
        _event.Hit = hit;
        for (int i = _hovered.Count - 1; i >= 0; i--)
        {
            var node = _hovered[i];
            if (hit?.Transform.IsChildOf(node.Transform) != true)
            {
                _hovered.RemoveAt(i);
                node.Tell(Exit, _event);
            }
        }

        EnterFromRoot(hit);
    }

    private void EnterFromRoot(Node? node)
    {
        // Climbs until it meets a node that is already hovered, so only the new part of the branch
        // is entered, outermost first.
        if (node is not null && !_hovered.Contains(node))
        {
            EnterFromRoot(node.Parent);
            _hovered.Add(node);
            node.Tell(Enter, _event);
        }
    }

    private void Press()
    {
        // PressPosition still holds the previous press here, so this must run before it is
        // overwritten. A press 0.3 seconds later and 4 pixels away counts 2, and another like it
        // counts 3.
        bool again = Time.UnscaledNow - _lastPressTime < DoubleClickSeconds && !HasWandered();
        _lastPressTime = Time.UnscaledNow;
        _event.ClickCount = again ? _event.ClickCount + 1 : 1;
        _event.PressPosition = _event.Position;
        _event.IsDragging = _event.DragAtOnce = false;
        _event.Pressed = _event.Hit.NearestFor(Down, Up, Click);
        _event.Dragged = _event.Hit.NearestFor(Drag, BeginDrag, EndDrag, PotentialDrag);

        var selectable = _event.Hit.NearestFor(Select, Deselect, UpdateSelected);
        Focus.Current = selectable?.ListenerFor(Select) is { FocusOnPress: false } ? null : selectable;
        _event.Pressed.Tell(Down, _event);
        _event.Dragged.Tell(PotentialDrag, _event);
    }

    private void Move()
    {
        if (_event is { IsDragging: false, Dragged: not null } && (_event.DragAtOnce || HasWandered()))
        {
            _event.IsDragging = true;
            _event.Dragged.Tell(BeginDrag, _event);
            if (_event.Pressed != _event.Dragged)
            {
                // A scroll view has taken the press away from a button in it.
                _event.Pressed.Tell(Up, _event);
                _event.Pressed = null;
            }
        }

        if (_event.IsDragging)
        {
            _event.Dragged.Tell(Drag, _event);
        }
    }

    private void Release()
    {
        _event.Pressed.Tell(Up, _event);
        // The Up handler may have destroyed the node, and letting go over another target makes no
        // click.
        if (_event.Pressed.IsAlive() && _event.Hit.NearestFor(Down, Up, Click) == _event.Pressed)
        {
            _event.Pressed.NearestFor(Click).Tell(Click, _event);
        }

        if (_event.IsDragging)
        {
            // Sent while Dragged is still set, so that the receiver can see what was dropped on
            // it.
            _event.Hit.NearestFor(Drop).Tell(Drop, _event);
            _event.Dragged.Tell(EndDrag, _event);
        }

        _event.IsDragging = false;
        _event.Pressed = _event.Dragged = null;
    }

    private bool HasWandered() => Vector2.Distance(_event.Position, _event.PressPosition) > DragThreshold;
}
