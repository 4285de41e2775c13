/*
 * Drives an iterator of waits over several frames, with nested iterators on a stack whose top is
 * the one running. Poll decides whether a step may be tried, Step checks the wait and lets Advance
 * run to the next rest, and End marks the routine done and disposes what is left on the stack.
 */
namespace Engine;

/// <summary>Steps that a component takes over several frames.</summary>
public sealed class Routine : Operation
{
    private readonly Component _owner;
    private readonly int _generation;
    private readonly Stack<IEnumerator<Wait>> _nested = new();
    private Wait _wait;
    private float _secondsLeft;
    private int _restsSinceFrame;
    private bool _stepping;

    internal Routine(Component owner, IEnumerator<Wait> steps)
    {
        _owner = owner;
        _generation = owner.RoutineGeneration;
        _nested.Push(steps);
    }

    private bool OwnerHasLeft => _owner.RoutineGeneration != _generation || _owner.IsDoomed || _owner.HasEnded || _owner.IsDestroyed;

    /// <summary>No further step runs; open <c>finally</c> and <c>using</c> blocks are left properly.</summary>
    public void Stop() => End(null);

    /// <summary>Takes a step if what it waits for has come.</summary>
    internal void Poll(bool atEndOfFrame)
    {
        // A routine that came to rest in this frame is not stepped again by the ordinary poll, but
        // an end-of-frame wait may end in the same frame.
        if (OwnerHasLeft)
        {
            Stop();
        }
        else if (!IsDone && _wait.AtEndOfFrame == atEndOfFrame && (atEndOfFrame || _restsSinceFrame != Time.FrameCount))
        {
            Step();
        }
    }

    internal void Step()
    {
        string? error = null;
        // While this is set, a Stop from inside the steps only marks the routine done; the
        // iterators are disposed by the End below, once MoveNext has returned.
        _stepping = true;
        try
        {
            if (!WaitIsOver() || Advance())
            {
                return;
            }
        }
        catch (Exception exception)
        {
            // An exception in a nested iterator is not passed to the outer one: it ends the whole
            // routine.
            Log.Exception(exception, _owner);
            error = exception.Message;
        }
        finally
        {
            _stepping = false;
        }

        End(error);
    }

    /// <summary>
    /// Before the first step the wait is default with no seconds left, so it counts as over.
    /// Otherwise each check takes off one frame's time: 0.5 becomes 0.4 when the delta is 0.1.
    /// </summary>
    private bool WaitIsOver() => _wait.Subject switch
    {
        Operation operation => operation.IsDone,
        Func<bool> condition => condition(),
        _ => _secondsLeft <= 0 || (_secondsLeft -= Time.Delta) <= Clocks.Rounding,
    };

    // True when it has come to rest again, false when it is over.
    private bool Advance()
    {
        // Pushing or popping an iterator does not rest: the loop goes straight on with the new
        // top.
        while (!IsDone && _nested.TryPeek(out var steps))
        {
            if (!steps.MoveNext())
            {
                _nested.Pop().Dispose();
            }
            else if (steps.Current.Subject is IEnumerator<Wait> inner)
            {
                _nested.Push(inner);
            }
            else
            {
                _wait = steps.Current;
                _secondsLeft = _wait.Duration;
                _restsSinceFrame = Time.FrameCount;
                // False if the steps stopped their own routine before yielding, so that Step still
                // disposes them.
                return !IsDone;
            }
        }

        return false;
    }

    private void End(string? error)
    {
        if (!IsDone)
        {
            Finish(error);
        }

        // Innermost first, as nested blocks would be left.
        while (!_stepping && _nested.TryPop(out var steps))
        {
            Guard.Run(_owner, steps, static steps => steps.Dispose());
        }
    }
}
