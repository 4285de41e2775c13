/*
 * Helpers that the text clips of cutscenes share: one turns a locale key into text, the other
 * finds a label under the actor.
 */
using Engine.Ui;

namespace Client.World;

internal static class ClipTexts
{
    public static string Localised(string? key) => string.IsNullOrEmpty(key) ? "" : MetaDataManager.Instance.LanguageFormat(key);

    /// <summary>The emptied text widget at that path under the actor.</summary>
    public static Text? Find(Node actor, string path, string errorWithoutNode, string errorWithoutText)
    {
        var node = actor.FindChild(path);
        var widget = node?.GetComponent<Text>();
        // Finding a label also clears it, so callers write their text afterwards.
        widget?.Value = "";
        if (widget is null)
        {
            LogManager.LogError(node is null ? errorWithoutNode : errorWithoutText + node.Name);
        }

        return widget;
    }
}
