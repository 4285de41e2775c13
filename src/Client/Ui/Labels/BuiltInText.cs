using Engine.Ui;

namespace Client.Ui;

/// <summary>A label of a built-in panel, which can be shown before any bundle of translations is there.</summary>
public sealed class BuiltInText : Component
{
    public string Chinese { get; set; } = "";

    /// <summary>Empty where both kinds of Chinese write the same.</summary>
    public string ChineseTraditional { get; set; } = "";

    public string English { get; set; } = "";

    protected override void OnCreate() => GetComponent<Text>()?.Value = AppConst.CurLanguage switch
    {
        Languages.English => English,
        Languages.ChineseTraditional when ChineseTraditional.Length > 0 => ChineseTraditional,
        _ => Chinese,
    };
}
