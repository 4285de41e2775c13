/*
 * Fills the labels ContentTxt0 to ContentTxt4 under the actor and fades them with one tween
 * sequence. Entering forwards activates the actor and starts the sequence; leaving forwards hides
 * the actor. Going backwards only writes or clears the texts and starts no fades.
 */
using Engine.Timelines;
using Engine.Tweening;
using Engine.Ui;

namespace Client.World;

/// <summary>Up to five lines fade in one after another, then all fade out with the actor's picture, whatever the clip's length.</summary>
public sealed class SetTextEffect : TimelineClip
{
    private const int Lines = 5;
    private const float FadeOutSeconds = 1;
    private const string NoTextBackwards = "_contentTxt1 is null. dialogTextTF:";

    /// <summary>Keys of the locales; an empty one is skipped.</summary>
    public string[] contentTexts = ["", "", "", "", ""];
    /// <summary>
    /// The arrays share one index per line. Where one is too short, the missing value counts as 0,
    /// or as an empty text.
    /// </summary>
    public int[] positionXs = [55, 55, 55, 55, 55];
    public int[] positionYs = [200, 100, 0, -100, -200];

    /// <summary>The wait before each line, in seconds.</summary>
    public float[] intervals = [0, 0, 0, 0, 0];
    public float[] durations = [1, 1, 1, 1, 1];

    public override string Label => contentTexts.FirstOrDefault() ?? "";

    protected override void OnEnter()
    {
        Actor.SetActive(true);
        var fades = new Sequence(Actor);
        List<Graphic> shown = [];
        foreach (var (i, line) in Write(withText: true, "_contentTxt is null. transform:"))
        {
            line.Transform.LocalPosition = new Vector3(positionXs.ElementAtOrDefault(i), positionYs.ElementAtOrDefault(i), 0);
            if (line.Value.Length > 0)
            {
                // Appending makes each line wait for the one before. Skipped lines add neither
                // their interval nor their duration.
                fades.Append(line.TweenAlpha(1, durations.ElementAtOrDefault(i)).Delayed(intervals.ElementAtOrDefault(i)).Eased(Ease.InOutQuad));
                shown.Add(line);
            }
        }

        // Read before the fade-outs go in, since they lengthen the sequence and all must start
        // together. Two lines with the default times fade in from 0 to 1 and 1 to 2, and
        // everything fades out from 2 to 3.
        float allShown = fades.Duration;
        foreach (var graphic in Actor.GetComponents<Image>().Concat(shown))
        {
            fades.Insert(allShown, graphic.TweenAlpha(0, FadeOutSeconds).Eased(Ease.InOutQuad));
        }

        fades.OnRealTime();
    }

    protected override void OnLeave() => Actor.SetActive(false);

    protected override void OnEnterBackwards() => Write(withText: true, NoTextBackwards);

    protected override void OnLeaveBackwards() => Write(withText: false, NoTextBackwards);

    /// <summary>
    /// The index travels with each label because missing labels are left out, and a position in the
    /// list would then no longer match the arrays.
    /// </summary>
    private List<(int Index, Text Line)> Write(bool withText, string errorWithoutText)
    {
        List<(int, Text)> lines = [];
        for (int i = 0; i < Lines; i++)
        {
            if (ClipTexts.Find(Actor, "ContentTxt" + i, "textTF is null. actor:" + Actor.Name, errorWithoutText) is { } line)
            {
                line.Value = withText ? ClipTexts.Localised(contentTexts.ElementAtOrDefault(i)) : "";
                lines.Add((i, line));
            }
        }

        return lines;
    }
}
