namespace GameData;

/// <summary>The final fighting values of one character, as the damage formula reads them.</summary>
public interface IAttributes
{
    /// <summary>0 for a value that was never set.</summary>
    float GetAttributeFinalValueByType(AttributeType attributeType);
}
