using System.Diagnostics.CodeAnalysis;

namespace LuaLayer.Attribute;

/// <summary>The fighting values of one character, in the order in which they were first set.</summary>
/// <param name="job">A player's class; 0 for a monster.</param>
public sealed class EntityAttributeInfo(int job) : IAttributes
{
    private int _job = job;

    [AllowNull]
    public OrderedDictionary<AttributeType, AttributeInfo> AttributeInfoDict
    {
        get
        {
            if (field is null)
            {
                LogManager.LogAlertDebug("'_attributeDict' is null.");
            }

            return field!;
        }
        set;
    } = [];

    /// <summary>Temporary modifiers stay, and apply to the new value.</summary>
    public void InitAttribute(AttributeType attributeType, float baseValue, float numPercent = 0, float numMod = 0)
    {
        if (Find(attributeType) is not { } attribute)
        {
            AttributeInfoDict[attributeType] = attribute = new AttributeInfo();
        }

        (attribute.BaseValue, attribute.InitModifiedPercent, attribute.InitModifiedFixedValue) = (baseValue, numPercent, numMod);
        attribute.CalculateInitFinalValue();
        attribute.CalculateFinalValue();
    }

    /// <summary>Sets every attribute that the other set has, without its temporary modifiers.</summary>
    public void InitFrom(EntityAttributeInfo other)
    {
        foreach (var (type, attribute) in other.AttributeInfoDict)
        {
            InitAttribute(type, attribute.BaseValue, attribute.InitModifiedPercent, attribute.InitModifiedFixedValue);
        }
    }

    public void AddTemporaryModifyValueByType(AttributeType attributeType, float fixedValue, float percent)
    {
        if (Find(attributeType) is { } attribute)
        {
            attribute.AddTempModifiedFixedValue(fixedValue);
            attribute.AddTempModifiedPercent(percent);
        }
    }

    /// <summary>Drops all temporary modifiers.</summary>
    public void ResetAllAttribute()
    {
        foreach (var (type, attribute) in AttributeInfoDict)
        {
            if (attribute is null)
            {
                LogManager.LogError("attributeInfo is null. attributeType:" + (int)type);
            }

            attribute?.ClearTempValue();
        }
    }

    public float GetAttributeFinalValueByType(AttributeType attributeType) => Find(attributeType)?.FinalValue ?? 0;

    public EntityAttributeState GetAttributeStateByType(AttributeType attributeType) => Find(attributeType) switch
    {
        { } attribute when attribute.FinalValue < attribute.InitFinalValue => EntityAttributeState.Reduce,
        { } attribute when attribute.FinalValue > attribute.InitFinalValue => EntityAttributeState.Add,
        _ => EntityAttributeState.Revert,
    };

    public EntityAttributeInfo Clone()
    {
        var clone = new EntityAttributeInfo(_job);
        clone.InitFrom(this);
        return clone;
    }

    /// <summary>Only the server rates a character's strength.</summary>
    public int CalBattlePower() => 0;

    /// <summary>The model drops the set.</summary>
    public void Dtor()
    {
        AttributeInfoDict.Clear();
        _job = 0;
    }

    /// <summary>As scripts read it: "0-100|1-250.5|". A value may be negative or have an exponent, so they split at the first "-".</summary>
    public override string ToString() => string.Concat(AttributeInfoDict.Select(pair => $"{(int)pair.Key}-{pair.Value.FinalValue.ToText()}|"));

    private AttributeInfo? Find(AttributeType attributeType) => AttributeInfoDict.TryGetValue(attributeType, out var attribute) ? attribute : null;
}
