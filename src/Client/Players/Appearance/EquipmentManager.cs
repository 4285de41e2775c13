using Engine.Content;

namespace Client.Players;

/// <summary>Builds a model's equipment pieces on its bones (sockets), once, and finds them for everyone else.</summary>
public sealed class EquipmentManager : Component
{
    public List<EquipmentInfo> equipmentInfos = [];

    private List<Equipment>? _pieces;

    // On first use too: a component ahead of this one on the node may ask in its own creation hook.
    private List<Equipment> Pieces => _pieces ??= BuildPieces();

    public Equipment[] GetEquipments() => [.. Pieces];

    public Equipment[] GetEquipments(EquipmentType type) => [.. Pieces.Where(piece => piece.type == type)];

    public Equipment[] GetEquipments(string? name) => [.. Pieces.Where(piece => piece.name == name)];

    public Equipment? GetEquipment(string? name) => Pieces.Find(piece => piece.name == name);

    /// <summary>Of the pieces' own nodes only, not of their children.</summary>
    public void RefreshEquipmentLayer(int layer)
    {
        for (int i = Pieces.Count - 1; i >= 0; i--)
        {
            Pieces[i].EquipmentGO.Alive()?.Layer = layer;
        }
    }

    protected override void OnCreate() => _pieces ??= BuildPieces();

    private List<Equipment> BuildPieces() => [.. equipmentInfos.SelectMany(info => info.attachInfos, Build).OfType<Equipment>()];

    private Equipment? Build(EquipmentInfo info, AttachInfo point)
    {
        if (point.attachTransform.Alive() is not { } bone)
        {
            LogManager.LogError($"Missing Attach Transform on {info.name}, owner: {Node}");
            return null;
        }

        point.CharacterGO = Node;
        point.AutoFindMirrorTransform();
        var piece = new Equipment { name = info.name, type = info.type, OwnerGO = Node, AttachTF = bone, AttachMirrorTF = point.AttachMirrorTF };
        if (info.type == EquipmentType.WING)
        {
            return piece;
        }

        if (info.equipmentObject.Alive() is not { } template)
        {
            LogManager.LogAlertDebug($"Missing equip prefab on {info.name}, owner: {Node}", "EquipmentManager.OnCreate");
            return null;
        }

        piece.EquipmentGO = Attach(template, bone);
        return piece;
    }

    private Node Attach(Template template, Transform bone)
    {
        var weapon = template.Instantiate();
        weapon.Name = template.Root.Name;
        weapon.GetComponent<ProjectileLauncher>()?.OwnerGO = Node;
        weapon.Transform.SetParent(bone, keepWorldPose: true);

        // Under a mirrored bone the weapon would be inside out.
        float side = weapon.Transform.LocalScale.X > 0 ? 1 : -1;
        weapon.Transform.SetLocalPose(Vector3.Zero, Quaternion.Identity, template.Root.Transform.LocalScale * side);
        return weapon;
    }
}
