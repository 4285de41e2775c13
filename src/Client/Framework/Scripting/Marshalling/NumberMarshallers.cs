/*
 * Judges and reads numbers, enumeration members and their nullable forms. Distance decides whether
 * a value fits and how well, and Read then converts without checking again. The distances rank
 * overloads: 5 suits int (0) better than long (1) or double (2), while 2.5 fits no integer type
 * and is left to the real ones.
 */
using System.Runtime.CompilerServices;

namespace LuaLayer;

/// <summary>Takes whole numbers within the type's range: nothing is rounded or cut silently.</summary>
internal sealed class IntegerMarshaller<T>() : Marshaller<T>(IsWide ? "64-bit integer" : $"whole number ({typeof(T).Name})")
    where T : struct, IBinaryInteger<T>, IMinMaxValue<T>
{
    // Beyond it a double may already have lost digits.
    private const double LargestExact = 1L << 53;

    private static bool IsWide => Unsafe.SizeOf<T>() == sizeof(long);

    public override int Distance(LuaStack stack, int index, LuaType type)
    {
        if (type == LuaType.CData)
        {
            // A wide type takes a 64-bit value as it is; a narrower one must be able to hold it,
            // and fits less well.
            return IsWide ? Fit.Exact : Holds(stack.ToInt64(index)) ? Fit.Converted : Fit.None;
        }

        return type != LuaType.Number || !Holds(stack.ToNumber(index)) ? Fit.None : typeof(T) == typeof(int) ? Fit.Exact : Fit.Close;
    }

    /// <summary>
    /// A ulong keeps the bits of a negative long: -1 becomes 18446744073709551615.
    /// </summary>
    public override T Read(LuaStack stack, int index) => T.CreateTruncating(stack.ToInt64(index));

    /// <summary>
    /// A byte takes 255 but neither 256 nor 2.5; NaN and the infinities fail as non-integers.
    /// </summary>
    private static bool Holds(double number) => double.IsInteger(number) && Math.Abs(number) <= LargestExact
        && number >= double.CreateTruncating(T.MinValue) && number <= double.CreateTruncating(T.MaxValue);
}

internal sealed class RealMarshaller<T>() : Marshaller<T>("number") where T : struct, IFloatingPoint<T>
{
    public override int Distance(LuaStack stack, int index, LuaType type) =>
        type != LuaType.Number ? Fit.None : typeof(T) == typeof(double) ? Fit.Converted : Fit.Converted + Fit.Close;

    public override T Read(LuaStack stack, int index) => T.CreateTruncating(stack.ToNumber(index));
}

/// <summary>Members of an enumeration are plain numbers to scripts.</summary>
internal sealed class EnumMarshaller<T>() : Marshaller<T>(typeof(T).Name) where T : struct, Enum
{
    /// <summary>
    /// Membership isn't checked, so combined flags such as 1 | 4 = 5 pass.
    /// </summary>
    public override int Distance(LuaStack stack, int index, LuaType type) =>
        type == LuaType.Number && double.IsInteger(stack.ToNumber(index)) ? Fit.Close : Fit.None;

    public override T Read(LuaStack stack, int index)
    {
        long bits = stack.ToInt64(index);
        // Takes as many bytes as the enumeration has from the start of the long, which on a
        // little-endian machine are its low ones.
        return Unsafe.As<long, T>(ref bits);
    }
}

internal sealed class NullableMarshaller<T>(Marshaller<T> inner) : Marshaller<T?>(inner.Name) where T : struct
{
    public override int Distance(LuaStack stack, int index, LuaType type) => inner.Distance(stack, index, type);

    /// <summary>
    /// Sees only values that are present; ReadOr deals with absent ones.
    /// </summary>
    public override T? Read(LuaStack stack, int index) => inner.Read(stack, index);
}
