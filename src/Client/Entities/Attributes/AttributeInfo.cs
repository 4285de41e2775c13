namespace LuaLayer.Attribute;

/// <summary>Where the temporary modifiers have left an attribute.</summary>
public enum EntityAttributeState
{
    Revert = 1,
    Add,
    Reduce,
}

/// <summary>One attribute that a buff carries.</summary>
public sealed class Attribute
{
    public int AttributeType { get; set; }

    public float AttributeValue { get; set; }
}

/// <summary>One attribute of one character: a base value, lasting modifiers, and temporary ones on top. Percentages are fractions.</summary>
public sealed class AttributeInfo
{
    private float _tempModifiedFixedValue;

    public float BaseValue { get; set; }

    public float TempModifiedPercent { get; set; }

    /// <summary>The value that everybody reads.</summary>
    public float FinalValue { get; set; }

    public float InitModifiedFixedValue { get; set; }

    public float InitModifiedPercent { get; set; }

    /// <summary>The value before the temporary modifiers.</summary>
    public float InitFinalValue { get; set; }

    public void AddTempModifiedFixedValue(float fixedValue)
    {
        _tempModifiedFixedValue += fixedValue;
        CalculateFinalValue();
    }

    public void AddTempModifiedPercent(float percent)
    {
        TempModifiedPercent += percent;
        CalculateFinalValue();
    }

    public void ClearTempValue() => (_tempModifiedFixedValue, TempModifiedPercent, FinalValue) = (0, 0, InitFinalValue);

    public void CalculateInitFinalValue() => InitFinalValue = (BaseValue + InitModifiedFixedValue) * (1 + InitModifiedPercent);

    public void CalculateFinalValue() => FinalValue = InitFinalValue * (1 + TempModifiedPercent) + _tempModifiedFixedValue;
}
