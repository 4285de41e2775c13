/*
 * Sets, reads and resets the HitFlash of a character by object id. The setters go through
 * HitFlash.For, which adds the component to the entity's node if need be, so they do nothing only
 * when the entity is not found. Reads and removals use HitFlash.Of, directly or through Known, and
 * give a default or change nothing without a flash. Set replaces just the values it is given, so
 * one property can change while the others stay.
 */
using System.Diagnostics.CodeAnalysis;
using Engine.Rendering;

namespace Client.Entities;

// The hit flash, for those who have only its character's id.
public sealed partial class EntityProxy
{
    public void SetEntityOrgColor(int objID, Color color) => HitFlash.For(objID)?.Set(baseColor: color);

    public Color GetEntityOrgColor(int objID) => Known(objID, "'color' is not existed. objID ", "EntityProxy.GetEntityOrgColor")?.BaseColor ?? Color.White;

    public void RemoveEntityOrgColor(int objID) => Known(objID, "'color' is not existed. objID ", "EntityProxy.RemoveEntityOrgColor")?.Set(baseColor: Color.White);

    public void ClearEntityOrgColor() => Flashes.ForEach(flash => flash.Set(baseColor: Color.White));

    public void SetEntityRendererList(int objID, List<Renderer> renderers) => HitFlash.For(objID)?.Set(renderers: renderers);

    /// <summary>
    /// True only for a list with at least one renderer; null and an empty list both fail the
    /// pattern.
    /// </summary>
    public bool GetEntityRendererList(int objID, [NotNullWhen(true)] out List<Renderer>? renderers) => (renderers = HitFlash.Of(objID)?.Renderers) is [_, ..];

    public bool HasEntityRendererList(int objID) => GetEntityRendererList(objID, out _);

    public void RemoveEntityRendererList(int objID) =>
        Known(objID, "RemoveEntityRendererList faield. 'renderers' is not existed. objID ", "EntityProxy.RemoveEntityRendererList")?.Forget();

    public void ClearEntityRendererList() => Flashes.ForEach(flash => flash.Set(renderers: []));

    public void SetEntityDamagedState(int objID, bool damaged) => HitFlash.For(objID)?.Set(isOn: damaged);

    public bool GetEntityDamagedState(int objID) => HitFlash.Of(objID) is { IsOn: true };

    public void RemoveEntityDamagedState(int objID) => Known(objID, "RemoveEntityDamagedState failed. 'damaged state' is not existed. objID ")?.Set(isOn: false);

    public void ClearEntityDamagedState() => Flashes.ForEach(flash => flash.Set(isOn: false));

    public void SetEntityDamagedTimer(int objID, int timerIndex) => HitFlash.For(objID)?.Set(timer: timerIndex);

    public int GetEntityDamagedTimer(int objID) => HitFlash.Of(objID)?.Timer ?? TimerManager.NoTimer;

    public void RemoveEntityDamagedTimer(int objID) => Known(objID, "'damaged timer' is not existed. objID ", "EntityProxy.RemoveEntityDamagedTimer")?.StopTimer();

    public void ClearEntityDamagedTimer() => Flashes.ForEach(flash => flash.Set(timer: TimerManager.NoTimer));

    /// <summary>
    /// Each step looks the flash up anew, so an id without one goes through the check in Known
    /// three times.
    /// </summary>
    public void RemoveEntityDamagedData(int objID)
    {
        RemoveEntityRendererList(objID);
        RemoveEntityOrgColor(objID);
        RemoveEntityDamagedState(objID);
    }

    public void ClearEntityDamagedData() => OnClear();

    /// <summary>
    /// Hands the flash to Require.Hoped with the id added to the text, as in "'color' is not
    /// existed. objID 7". Null comes back when that check fails, so callers go on with "?." and
    /// skip their change.
    /// </summary>
    private static HitFlash? Known(int objID, string whenUnknown, string tag = "")
    {
        var flash = HitFlash.Of(objID);
        return Require.Hoped(flash, $"{whenUnknown}{objID}", tag) ? flash : null;
    }
}
