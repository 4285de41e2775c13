using static LuaLayer.LuaApi;

namespace LuaLayer;

/// <summary>The objects that scripts hold. One object has one handle at a time, so handles compare and serve as keys.</summary>
internal sealed unsafe class ObjectHandles
{
    // Tells our userdata from that of the C modules.
    private const int Mark = 0x4C52_4F48;

    private readonly List<object?> _objects = [null];
    private readonly Stack<int> _freeSlots = new();
    private readonly Dictionary<object, int> _slots = new(ReferenceEqualityComparer.Instance);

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

    public object? Find(LuaStack stack, int index) => At(stack, index) is var handle && handle != null ? _objects[handle->Slot] : null;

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

    private int Occupy(object value)
    {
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
