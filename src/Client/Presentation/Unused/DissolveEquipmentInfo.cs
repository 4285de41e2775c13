/*
 * Finds one piece of equipment by name and dissolves it. Init has to come first, since the other
 * methods work on the piece that it stores.
 */
using Engine.Rendering;

namespace Client.Presentation;

/// <summary>A piece of equipment that dissolves with its bearer, by a <see cref="DissolveControl"/> of its own.</summary>
public sealed class DissolveEquipmentInfo
{
    public string name = "";
    public Material? material;

    private Node? _piece;
    private DissolveControl? _control;

    /// <summary>
    /// False until DoDissolve has looked up the control, even when the piece is there.
    /// </summary>
    public bool EnableDissolve => _piece.IsAlive() && _control.IsAlive();

    /// <summary>
    /// A failed lookup keeps the piece found earlier.
    /// </summary>
    public void Init(EquipmentManager? equipMgr) => _piece = equipMgr.Alive()?.GetEquipment(name)?.EquipmentGO ?? _piece;

    public void ChangeToDissolveMaterial() => DissolveControl.CoverWithCopy(_piece.Alive()?.GetComponentInChildren<Renderer>(), material);

    public void DoDissolve()
    {
        _control = _control.Alive() ?? _piece.Alive()?.GetComponent<DissolveControl>();
        if (EnableDissolve)
        {
            _control!.PlayDissolve();
        }
    }
}
