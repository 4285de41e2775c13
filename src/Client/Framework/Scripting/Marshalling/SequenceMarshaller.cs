/*
 * Converts a script table in two separate passes over its items: Distance lets the worst item
 * decide the fit, and Read fills a new array and hands it to convert.
 */
namespace LuaLayer;

/// <summary>Copies the items of a table into an array or list.</summary>
internal sealed class SequenceMarshaller<TSequence, TItem>(Marshaller<TItem> items, Func<TItem[], TSequence> convert)
    : Marshaller<TSequence>($"list of {items.Name}")
{
    public override int Distance(LuaStack stack, int index, LuaType type)
    {
        if (type != LuaType.Table)
        {
            return Fit.None;
        }

        int farthest = Fit.Exact;
        for (int position = stack.LengthOf(index); position > 0 && farthest < Fit.None; position--)
        {
            stack.PushItem(index, position);
            var kind = stack.TypeAt(-1);
            // A nil item fits only where TItem can be null; in a list of ints it rules the table
            // out.
            int distance = stack.IsAbsent(-1, kind) && default(TItem) is null ? Fit.Close : items.Distance(stack, stack.Top, kind);
            farthest = Math.Max(farthest, distance);
            stack.Pop();
        }

        // Ints give 2 + 0 = 2, and an item that doesn't fit keeps the sum above None, so the table
        // is refused.
        return Fit.Converted + farthest;
    }

    public override TSequence Read(LuaStack stack, int index)
    {
        var array = new TItem[stack.LengthOf(index)];
        for (int i = 0; i < array.Length; i++)
        {
            stack.PushItem(index, i + 1);
            array[i] = items.ReadOr(stack, stack.Top, default!);
            stack.Pop();
        }

        return convert(array);
    }
}
