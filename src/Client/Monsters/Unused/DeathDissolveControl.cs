/*
 * Puts dissolve materials on named nodes and equipment, then starts their dissolve, at once or
 * after delayTime. With equipments, Init must come first, as it gives each piece the
 * EquipmentManager; ChangeToDissolveMaterial and DoDissolve are separate steps for the caller.
 */
using Engine.Rendering;

namespace Client.Monsters;

/// <summary>The settings of a death in which named objects get dissolve materials, for a <see cref="DissolveControl"/> to drive.</summary>
public sealed class DeathDissolveControl
{
    public bool enable;
    public Node?[] targetObjs = [];
    public Material?[] materials = [];
    public float delayTime;
    public List<DissolveEquipmentInfo> equipments = [];
    public DissolveControl? dissolve;
    public EquipmentManager? equipMgr;

    public bool EnableDissolve => enable && targetObjs.Length > 0 && materials.Length > 0;

    public bool EnableDissolveEquipments => equipments.Count > 0;

    public void Init(Node obj)
    {
        if (EnableDissolveEquipments)
        {
            equipMgr = obj.GetComponent<EquipmentManager>();
            equipments.ForEach(piece => piece.Init(equipMgr));
        }
    }

    public void ChangeToDissolveMaterial()
    {
        // Paired by index up to the shorter array: with three targets and two materials, the third
        // target keeps its own.
        foreach (var (target, material) in targetObjs.Zip(materials))
        {
            DissolveControl.CoverWithCopy(target.Alive()?.GetComponent<Renderer>(), material);
        }

        equipments.ForEach(piece => piece.ChangeToDissolveMaterial());
    }

    public void DoDissolve(Node obj)
    {
        // Without a living control on either side nothing plays, not even the equipments.
        dissolve = dissolve.Alive() ?? obj.GetComponent<DissolveControl>();
        if (dissolve is not null && delayTime > 0)
        {
            TimerUtil.OnceFollowingScale(delayTime, PlayDissolve);
        }
        else if (dissolve is not null)
        {
            PlayDissolve(null, 0);
        }
    }

    public void PlayDissolve(object? obj, float passTime)
    {
        // Checked again, because the control may have been destroyed during the delay; the
        // equipments dissolve regardless.
        dissolve.Alive()?.PlayDissolve();
        equipments.ForEach(piece => piece.DoDissolve());
    }
}
