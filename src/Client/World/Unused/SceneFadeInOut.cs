/*
 * Blackens the screen at once with a fade of zero length on start, holds it for BlackSeconds, then
 * clears it over fadeTime; FadeComplete removes the fade at the end.
 */
using Engine.Rendering;

namespace Client.World;

/// <summary>Fades its scene in from black.</summary>
public sealed class SceneFadeInOut : Component
{
    private const float BlackSeconds = 0.5f;

    /// <summary>Real seconds.</summary>
    public float fadeTime = 1;

    public void FadeToClear() => ScreenFade.Add().FadeTo(0, fadeTime, FadeComplete);

    public void FadeToBlack() => ScreenFade.Add().FadeTo(1, fadeTime, FadeComplete);

    public void FadeComplete() => ScreenFade.Remove();

    protected override void OnStart()
    {
        ScreenFade.Add().FadeTo(1, 0);
        CallLater(BlackSeconds, FadeToClear);
    }
}
