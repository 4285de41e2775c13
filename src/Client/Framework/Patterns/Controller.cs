/*
 * Routes each notification by its name: to a new object of the registered command type or, failing
 * that, to the views that asked for the name. Commands and views sit in two collections behind one
 * lock. ExecuteCommand and NotifyViews take from them what they need under the lock and release it
 * before a receiver runs, so a receiver may itself send or register. Destroyed views are dropped
 * only on the way to the views, not when a command takes the notification.
 */
using System.Diagnostics.CodeAnalysis;

namespace LuaLayer;

public interface IController
{
    void RegisterCommand(string name, Type commandType);

    void RegisterViewCommand(IView view, string[] names);

    void ExecuteCommand(INotification notification);

    void RemoveCommand(string name);

    void RemoveViewCommand(IView view, string[] names);

    bool HasCommand(string name);

    /// <summary>Forgets the views too.</summary>
    void ClearAllCommand();
}

/// <summary>Hands a notification to a new command of its name or, where there is none, to the views that listen.</summary>
public class Controller : IController
{
    private readonly Lock _gate = new();
    private Dictionary<string, Type> _commands;
    private OrderedDictionary<IView, List<string>> _views;

    public Controller() => InitializeController();

    public static IController Instance => Services.Get<Controller>();

    /// <summary>Runs on the sender's thread and holds no lock meanwhile. An exception reaches the sender.</summary>
    public virtual void ExecuteCommand(INotification notification)
    {
        Type? commandType;
        lock (_gate)
        {
            _commands.TryGetValue(notification.Name, out commandType);
        }

        if (commandType is null)
        {
            NotifyViews(notification);
        }
        else
        {
            (Activator.CreateInstance(commandType) as ICommand)?.Execute(notification);
        }
    }

    public virtual void RegisterCommand(string name, Type commandType)
    {
        lock (_gate)
        {
            // The last registration of a name wins; the earlier command type is replaced without a
            // message.
            _commands[name] = commandType;
        }
    }

    public virtual void RegisterViewCommand(IView view, string[] names)
    {
        lock (_gate)
        {
            if (_views.TryGetValue(view, out var known))
            {
                // Names the view already has are skipped: known A and B, given B and C, leaves A,
                // B and C.
                known.AddRange([.. names.Except(known)]);
            }
            else
            {
                _views.Add(view, [.. names]);
            }
        }
    }

    public virtual bool HasCommand(string name)
    {
        lock (_gate)
        {
            return _commands.ContainsKey(name);
        }
    }

    public virtual void RemoveCommand(string name)
    {
        lock (_gate)
        {
            _commands.Remove(name);
        }
    }

    public virtual void RemoveViewCommand(IView view, string[] names)
    {
        lock (_gate)
        {
            if (_views.TryGetValue(view, out var known))
            {
                // An emptied list stays in the table. Its view hears nothing until it registers
                // names again, and the entry goes once the view is destroyed.
                Array.ForEach(names, name => known.Remove(name));
            }
        }
    }

    public virtual void ClearAllCommand()
    {
        lock (_gate)
        {
            _commands.Clear();
            _views.Clear();
        }
    }

    /// <summary>
    /// Called by the constructor, so an override runs before the subclass' constructor body and
    /// must leave both collections assigned.
    /// </summary>
    [MemberNotNull(nameof(_commands), nameof(_views))]
    protected virtual void InitializeController()
    {
        _commands = [];
        _views = [];
    }

    private void NotifyViews(INotification notification)
    {
        // Receivers are gathered first and called later, because a view that registers or clears
        // during its call would otherwise change the table under the loop.
        using var _ = ListPool<IView>.Rent(out var listeners);
        lock (_gate)
        {
            ForgetDestroyedViews();
            foreach (var (view, names) in _views)
            {
                if (names.Contains(notification.Name))
                {
                    listeners.Add(view);
                }
            }
        }

        foreach (var view in listeners)
        {
            // Checked once more, since a view called earlier in this loop may have destroyed this
            // one.
            view.Alive()?.OnNotification(notification);
        }
    }

    // Each would keep its pictures loaded for good, and every loading screen is a new one.
    private void ForgetDestroyedViews()
    {
        // Backwards, because a removal shifts the later entries: once index 1 of three is removed,
        // the old index 2 sits at 1 and has been checked already.
        for (int i = _views.Count - 1; i >= 0; i--)
        {
            if (!_views.GetAt(i).Key.IsAlive())
            {
                _views.RemoveAt(i);
            }
        }
    }
}
