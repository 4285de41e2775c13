/*
 * Reaches the HitFlash of one object by its id and reads or changes a single property of it. When
 * no flash is found, the setters do nothing and the getters fall back to white, no renderers, not
 * damaged and no timer. The Remove methods act on one id, while the Clear methods go through the
 * flashes that Scenes.FindAll returns.
 */
using System.Diagnostics.CodeAnalysis;
using Engine.Rendering;

namespace Client.Entities;

// The hit flash by object id. It lives on the body, which forgets it by itself when it despawns.
public sealed partial class EntityProxy
{
    private static List<HitFlash> Flashes => Scenes.FindAll<HitFlash>();

    public void SetEntityOrgColor(int objID, Color color) => HitFlash.Of(objID)?.BaseColor = color;

    public Color GetEntityOrgColor(int objID) => HitFlash.Of(objID)?.BaseColor ?? Color.White;

    public void RemoveEntityOrgColor(int objID) => SetEntityOrgColor(objID, Color.White);

    public void ClearEntityOrgColor() => Flashes.ForEach(flash => flash.BaseColor = Color.White);

    public void SetEntityRendererList(int objID, List<Renderer> renderers) => HitFlash.Of(objID)?.Renderers = renderers;

    /// <summary>
    /// The list pattern fails on null and on an empty list alike, so true means at least one
    /// renderer. After false the list may still be non-null but empty.
    /// </summary>
    public bool GetEntityRendererList(int objID, [NotNullWhen(true)] out List<Renderer>? renderers) => (renderers = HitFlash.Of(objID)?.Renderers) is [_, ..];

    public bool HasEntityRendererList(int objID) => GetEntityRendererList(objID, out _);

    public void RemoveEntityRendererList(int objID) => HitFlash.Of(objID)?.Forget();

    public void ClearEntityRendererList() => Flashes.ForEach(flash => flash.Renderers.Clear());

    public void SetEntityDamagedState(int objID, bool damaged) => HitFlash.Of(objID)?.IsOn = damaged;

    /// <summary>
    /// False both for a flash that is off and for an id without a flash.
    /// </summary>
    public bool GetEntityDamagedState(int objID) => HitFlash.Of(objID) is { IsOn: true };

    public void RemoveEntityDamagedState(int objID) => SetEntityDamagedState(objID, false);

    public void ClearEntityDamagedState() => Flashes.ForEach(flash => flash.IsOn = false);

    public void SetEntityDamagedTimer(int objID, int timerIndex) => HitFlash.Of(objID)?.Timer = timerIndex;

    public int GetEntityDamagedTimer(int objID) => HitFlash.Of(objID)?.Timer ?? TimerManager.NoTimer;

    public void RemoveEntityDamagedTimer(int objID) => HitFlash.Of(objID)?.StopTimer();

    public void ClearEntityDamagedTimer() => Flashes.ForEach(flash => flash.Timer = TimerManager.NoTimer);

    public void RemoveEntityDamagedData(int objID) => HitFlash.Of(objID)?.Forget();

    public void ClearEntityDamagedData() => Flashes.ForEach(flash => flash.Forget());
}
