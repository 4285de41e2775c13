namespace Engine.Rendering;

/// <summary>The light that one camera draws by. <paramref name="ShadowRange"/> is 0 when the sun casts no shadows.</summary>
public readonly record struct Lighting(Mood Mood, Mood.SunLight Sun, float FogGround, float ShadowRange)
{
    public static Lighting For(Camera camera)
    {
        var stage = Services.Get<Stage>();
        var air = camera.IsOverlay ? null : Last(stage.Atmospheres, camera, static atmosphere => atmosphere.CullingMask);
        var light = Last(stage.Lights, camera, static light => light.CullingMask);
        var mood = air?.Mood ?? stage.Daylight;
        var sun = light is null
            ? mood.Sun with { Towards = mood.Sun.Towards.Normalized }
            : new Mood.SunLight(-light.Transform.Forward, light.Color.ToLinear().AsVector3() * light.Intensity);
        bool shadows = camera is { Target: null, Clear: not ClearMode.DepthOnly } && light is not { CastsShadows: false };
        float range = shadows && air is not null ? MathF.Min(air.ShadowRange, 2 * Quality.Current.ShadowDistance) : 0;
        return new Lighting(mood, sun, air?.FogGround ?? mood.Fog.Ground, range);
    }

    private static T? Last<T>(List<T> candidates, Camera camera, Func<T, int> maskOf) where T : class
    {
        for (int i = candidates.Count - 1; i >= 0; i--)
        {
            if ((maskOf(candidates[i]) & camera.CullingMask) != 0)
            {
                return candidates[i];
            }
        }

        return null;
    }
}
