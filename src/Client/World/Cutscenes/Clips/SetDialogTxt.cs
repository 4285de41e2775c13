/*
 * Writes texts to labels under the actor while the clip runs and clears them when it is left in
 * either direction. Both ways of entering and leaving end in Show, which decides between shout and
 * dialog box. The labels are looked up on first use and kept until they are destroyed.
 */
using Engine.Timelines;
using Engine.Ui;

namespace Client.World;

/// <summary>A line in its actor's dialog box, or a shout across the screen. The texts are keys of the locales.</summary>
public sealed class SetDialogTxt : TimelineClip
{
    public string roleName = "";
    public string dialog = "";

    /// <summary>With a shout, the dialog box is left alone.</summary>
    public string howl = "";
    public float howlPostionX;
    public float howlPostionY = -185;

    /// <summary>The speaker is the local player.</summary>
    public bool isShowPlayerName;

    public override string Label =>
        howl.Length > 0 ? howl : $"{(roleName.Length > 0 ? roleName : "人名")}:{(dialog.Length > 0 ? dialog : "对话内容")}";

    /// <summary>
    /// The lookup empties the label, which is harmless to Show because it writes the text after
    /// getting the widget.
    /// </summary>
    private Text? Shout => field = field.Alive() ?? Widget("TxtHowl", "txtHowlTF is null.", "_txtHowl is null. txtHowlTF:");

    private Text? Words =>
        field = field.Alive() ?? Widget("Dialog/Text", "dialogTextTF is null. actor:" + Actor.Name, "_txtDialog is null. dialogTextTF:");

    private Text? Speaker =>
        field = field.Alive() ?? Widget("Dialog/Role/Text", "roleTextTF is null. actor:" + Actor.Name, "_txtName is null. roleTextTF:");

    protected override void OnEnter()
    {
        Shout?.Transform.LocalPosition = new Vector3(howlPostionX, howlPostionY, 0);
        if (isShowPlayerName && howl.Length == 0)
        {
            if (ProxyUtil.MasterProxy?.BasicInfo is not { } player)
            {
                // Without player data only the words are written; the speaker and the box stay as
                // they are.
                Words?.Value = ClipTexts.Localised(dialog);
                return;
            }

            // Kept in the field so that entering backwards, which does not ask for the player,
            // shows the same name.
            roleName = player.Name ?? "";
        }

        OnEnterBackwards();
    }

    /// <summary>
    /// The player's name is shown as it is, while a role name is a key to be translated.
    /// </summary>
    protected override void OnEnterBackwards() =>
        Show(ClipTexts.Localised(howl), ClipTexts.Localised(dialog), isShowPlayerName ? roleName : ClipTexts.Localised(roleName));

    protected override void OnLeave() => Show("", "", "");

    protected override void OnLeaveBackwards() => OnLeave();

    private Text? Widget(string path, string errorWithoutNode, string errorWithoutText) => ClipTexts.Find(Actor, path, errorWithoutNode, errorWithoutText);

    private void Show(string shout, string words, string speaker)
    {
        Shout?.Value = shout;
        if (howl.Length > 0)
        {
            return;
        }

        Words?.Value = words;
        Speaker?.Value = speaker;
        if (Actor.FindChild("Dialog") is { } box)
        {
            // An empty speaker and empty words hide the box, which is how leaving the clip closes
            // it.
            box.SetActive(words.Length > 0 || speaker.Length > 0);
        }
        else
        {
            LogManager.LogError("dialogTF is null. actor:" + Actor.Name);
        }
    }
}
