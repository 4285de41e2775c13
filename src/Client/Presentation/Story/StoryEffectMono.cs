/*
 * Builds one tween sequence for a chapter's opening and runs a Lua callback at its end. PlayEffect
 * takes ownership of the callback, and _waiting holds it until Answer calls and disposes it or
 * OnDestroy disposes it uncalled. The steps run one after another, except for the last fade, in
 * which the ground, the title images and the lines go together.
 */
using Engine.Tweening;
using Engine.Ui;

namespace Client.Presentation;

/// <summary>The opening of a chapter: its ground darkens, its title comes forward, two lines rise, and all fades away.</summary>
[Exported]
public sealed class StoryEffectMono : Component
{
    private const float LineHeight = 40;

    public Image? BG;
    public Transform? chapter;
    public Image? font1;
    public Image? font2;
    public Image? font3;
    public Image? font4;
    public Text? contentTxt1;
    public Text? contentTxt2;

    /// <summary>
    /// Callbacks that are owned but not yet called.
    /// </summary>
    private readonly List<LuaFunction> _waiting = [];

    /// <summary>Returns at once. If the panel closes before the end, <paramref name="func"/> is released uncalled.</summary>
    public void PlayEffect(float bgDuration, float chapterDuration, float txtDuration, float interval, float duration, LuaFunction? func)
    {
        // These four are used without a null check below, while the font images may be missing.
        // The callback is disposed here too, as the caller has already handed it over.
        if (BG is null || chapter is null || contentTxt1 is null || contentTxt2 is null)
        {
            LogManager.LogError("The chapter's intro lacks its ground, its title or a line. " + Name);
            func?.Dispose();
            return;
        }

        // With times of 1, 0.5 and 0.8, an interval of 2 and a duration of 1, the whole takes 1 +
        // 0.5 + 0.8 + 0.8 + 2 + 1 = 6.1 seconds.
        var intro = new Sequence(this)
            .Append(BG.TweenAlpha(1, bgDuration).Then(() => chapter.Node.SetActive(true)))
            .Append(chapter.TweenLocalScale(Vector3.One, chapterDuration).Eased(Ease.InSine))
            .Append(Raise(contentTxt1.Transform, txtDuration))
            .Append(Raise(contentTxt2.Transform, txtDuration))
            .Pause(interval)
            .Append(BG.TweenAlpha(0, duration));
        // OfType leaves out the images that are null.
        foreach (var graphic in new Graphic?[] { font1, font2, font3, font4, contentTxt1, contentTxt2 }.OfType<Graphic>())
        {
            intro.Join(graphic.TweenAlpha(0, duration));
        }

        if (func is not null)
        {
            _waiting.Add(func);
            intro.Then(() => Answer(func));
        }
    }

    protected override void OnDestroy() => _waiting.ForEach(func => func.Dispose());

    /// <summary>
    /// Only the local Y is animated; X and Z are read afresh at each step and kept.
    /// </summary>
    private static Tween Raise(Transform line, float seconds) =>
        Tweens.Property(line, () => line.LocalPosition.Y, y => line.LocalPosition = line.LocalPosition with { Y = y }, LineHeight, seconds);

    private void Answer(LuaFunction func)
    {
        // Taken off the list before the call, so that OnDestroy does not dispose it a second time
        // if the callback closes the panel. The using block disposes it even if the call throws.
        _waiting.Remove(func);
        using (func)
        {
            func.Call();
        }
    }
}
