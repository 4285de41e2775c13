using static LuaLayer.LuaApi;

namespace LuaLayer;

/// <summary>What a handle stands for once its object is destroyed.</summary>
internal sealed class Remains(Type type)
{
    public override string ToString() => $"destroyed {type.Name}";
}

/// <summary>The objects that scripts hold. One object has one handle at a time, so handles compare and serve as keys.</summary>
internal sealed unsafe class ObjectHandles
{
    // Tells our userdata from that of the C modules.
    private const int Mark = 0x4C52_4F48;
    private const int SmallestSweep = 256;

    // Every message to the scripts takes a handle, which lasts until their next collection. Growing in play would cost a frame 100 KB.
    private const int UsualRoom = 4000;

    private readonly List<object?> _objects = new(UsualRoom) { null };
    private readonly Stack<int> _freeSlots = new(UsualRoom);
    private readonly Dictionary<object, int> _slots = new(UsualRoom, ReferenceEqualityComparer.Instance);
    private int _sweepAt = SmallestSweep;

    public int Count => _objects.Count - 1 - _freeSlots.Count;

    public void Push(LuaStack stack, object value)
    {
        stack.PushKept(stack.State.Prelude.Handles);
        int weakHandles = stack.Top;
        stack.PushItem(weakHandles, _slots.GetValueOrDefault(value));

        // A collected handle leaves the weak table before its finalizer frees the slot; the new one takes another slot.
        if (stack.IsNil(-1))
        {
            stack.Pop();
            var handle = (Handle*)lua_newuserdata(stack.Thread, sizeof(Handle));
            *handle = new(Mark, Occupy(value));
            stack.PushKept(stack.State.Classes.MetatableOf(value.GetType()));
            lua_setmetatable(stack.Thread, -2);
            lua_pushvalue(stack.Thread, -1);
            stack.SetItem(weakHandles, handle->Slot);
        }

        lua_remove(stack.Thread, weakHandles);
    }

    public object? Find(LuaStack stack, int index) => At(stack, index) is var handle && handle != null ? Current(handle->Slot) : null;

    /// <summary>
    /// A widget holds a script function that holds the widget's handle: neither collector sees such a ring.
    /// Letting go of the destroyed opens it.
    /// </summary>
    public void ForgetDestroyed()
    {
        for (int slot = 1; slot < _objects.Count; slot++)
        {
            Current(slot);
        }

        _sweepAt = Count + Math.Max(SmallestSweep, Count / 2);
    }

    /// <summary>The finalizer of every handle.</summary>
    public int Release(LuaStack stack)
    {
        var handle = At(stack, 1);
        if (handle != null && _objects[handle->Slot] is { } value)
        {
            if (_slots.GetValueOrDefault(value) == handle->Slot)
            {
                _slots.Remove(value);
            }

            _objects[handle->Slot] = null;
            _freeSlots.Push(handle->Slot);
            *handle = default;
        }

        return 0;
    }

    private static Handle* At(LuaStack stack, int index)
    {
        if (stack.TypeAt(index) != LuaType.Userdata || stack.LengthOf(index) != sizeof(Handle))
        {
            return null;
        }

        var handle = (Handle*)stack.AddressOf(index);
        return handle->Mark == Mark ? handle : null;
    }

    private object? Current(int slot)
    {
        if (_objects[slot] is EngineObject { IsDestroyed: true } destroyed)
        {
            _slots.Remove(destroyed);
            _objects[slot] = new Remains(destroyed.GetType());
        }

        return _objects[slot];
    }

    private int Occupy(object value)
    {
        if (Count >= _sweepAt)
        {
            ForgetDestroyed();
        }

        if (!_freeSlots.TryPop(out int slot))
        {
            slot = _objects.Count;
            _objects.Add(null);
        }

        _objects[slot] = value;
        return _slots[value] = slot;
    }

    private readonly record struct Handle(int Mark, int Slot);
}
