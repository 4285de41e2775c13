namespace Engine.Rendering;

/// <summary>The light that one camera draws by. <paramref name="ShadowRange"/> is 0 when the sun casts no shadows.</summary>
public readonly record struct Lighting(Mood Mood, Mood.SunLight Sun, float FogGround, float ShadowRange)
{
    public static Lighting For(Camera camera)
    {
        var world = Services.Get<RenderWorld>();
        var air = camera.IsOverlay ? null : BestFor(world.Atmospheres, camera, static atmosphere => atmosphere.CullingMask);
        var light = BestFor(world.Lights, camera, static light => light.CullingMask);
        var mood = camera.Mood ?? air?.Mood ?? world.Daylight;
        var sun = light is null
            ? mood.Sun with { Towards = mood.Sun.Towards.Normalized }
            : new Mood.SunLight(-light.Transform.Forward, light.Color.ToLinear().AsVector3() * light.Intensity);
        bool shadows = camera is { Target: null, Clear: not ClearMode.DepthOnly } && light is not { CastsShadows: false };
        float range = shadows && air is not null ? MathF.Min(air.ShadowRange, 2 * Quality.Current.ShadowDistance) : 0;
        return new Lighting(mood, sun, air?.FogGround ?? mood.Fog.Ground, range);
    }

    // The one meant for the fewest layers, so that a lamp for models wins against a scene's sun; of equals the latest.
    private static T? BestFor<T>(List<T> candidates, Camera camera, Func<T, int> maskOf) where T : class
    {
        (T? Candidate, int Layers) best = (null, int.MaxValue);
        foreach (var candidate in candidates)
        {
            int mask = maskOf(candidate);
            if ((mask & camera.CullingMask) != 0 && int.PopCount(mask) <= best.Layers)
            {
                best = (candidate, int.PopCount(mask));
            }
        }

        return best.Candidate;
    }
}
