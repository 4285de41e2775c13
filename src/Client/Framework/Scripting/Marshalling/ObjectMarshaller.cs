namespace LuaLayer;

/// <summary>Whatever scripts hold by a handle. A destroyed object reads as null.</summary>
internal sealed class ObjectMarshaller<T>() : Marshaller<T>(typeof(T).Name)
{
    public override int Distance(LuaStack stack, int index, LuaType type) => stack.ToHandled(index) switch
    {
        T value => value.GetType() == typeof(T) ? Fit.Exact : Fit.Close,
        _ => Fit.None,
    };

    public override T Read(LuaStack stack, int index) => stack.ToHandled(index) is T value ? value : default!;
}
