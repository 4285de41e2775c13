using Engine.Rendering;

namespace Client.Entities;

// What the operations by object id do to a flash.
internal sealed partial class HitFlash
{
    /// <summary>Ends the present flash.</summary>
    public int Timer => _timer;

    /// <summary>Of a character on the map, which need not have been set up.</summary>
    public static HitFlash? For(int objID) => EntityUtil.GetEntity(objID)?.Node.GetOrAddComponent<HitFlash>();

    /// <summary>What is not given stays.</summary>
    public void Set(List<Renderer>? renderers = null, Color? baseColor = null, bool? isOn = null, int? timer = null) =>
        (Renderers, BaseColor, IsOn, _timer) = (renderers ?? Renderers, baseColor ?? BaseColor, isOn ?? IsOn, timer ?? _timer);

    public void StopTimer() => TimerUtil.Remove(ref _timer);
}
