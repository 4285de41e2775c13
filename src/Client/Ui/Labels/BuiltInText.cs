using Engine.Ui;

namespace Client.Ui;

/// <summary>A label of a built-in panel, which can be shown before any bundle of translations is there.</summary>
public sealed class BuiltInText : Component
{
    public string Chinese { get; set; } = "";

    public string English { get; set; } = "";

    protected override void OnCreate() => GetComponent<Text>()?.Value = AppConst.CurLanguage == "English" ? English : Chinese;
}
