/*
 * Each late frame this works out whether the body stands between the camera and the local player's
 * chest, and moves an opening between 0 and 1 to match. Above 0 the body's materials wear a
 * peephole shader and are given the chest's position; at 0 they get their own shaders back. The
 * opening thus also records whether the shaders are exchanged.
 */
using Engine.Physics;
using Engine.Rendering;

namespace Client.World;

/// <summary>Somebody behind whom the local player would be lost: while they stand before them, a peephole opens in their body.</summary>
public sealed class SeeThroughBody : Component
{
    private const float OpeningSeconds = 0.25f;
    private const float ChestHeight = 1.1f;
    private const float ArmsReach = 0.8f;

    private static readonly PropertyId Peephole = "_Peephole";

    // Only the shader is exchanged: hits colour these same materials, and a corpse dissolves in others.
    private readonly List<(Material Material, Shader Shader)> _opened = [];

    private CapsuleCollider? _shape;
    private Entity? _entity;
    private float _opening;

    /// <summary>How far it reaches beyond its capsule, by its tails say.</summary>
    public float Margin { get; set; }

    protected override void OnStart() => (_shape, _entity) = (GetComponent<CapsuleCollider>(), GetComponent<Entity>());

    protected override void OnLateFrame()
    {
        if (ProxyUtil.MasterProxy?.MasterGO.Alive() is not { } player || ManagerUtil.CameraManager?.MainCamera is not { } camera)
        {
            return;
        }

        var chest = player.Transform.Position + Vector3.Up * ChestHeight;
        bool hides = camera.Enabled && Hides(chest, camera.Transform.Position) && _entity?.EntityBasicInfo is { IsDead: false };
        // Unscaled time lets this run in a frozen game: 0.1 s moves the opening by 0.4. The clamp
        // yields exactly 0, which the comparisons with 0 rely on.
        float opening = Maths.Clamp01(_opening + (hides ? 1 : -1) * Time.UnscaledDelta / OpeningSeconds);
        if (opening == 0)
        {
            Close();
            return;
        }

        if (_opening == 0)
        {
            Open();
        }

        _opening = opening;
        foreach (var (material, _) in _opened)
        {
            material.SetVector(Peephole, new Vector4(chest, opening));
        }
    }

    protected override void OnDisable() => Close();

    /// <summary>
    /// A body behind the player gives an ahead of 0 or less. The last test takes the sight line's
    /// height at the body's side nearer the player: chest at 1.1, eye 3 higher and 5 away, body 2
    /// ahead with radius 0.5 gives 1.1 + 3 * 1.5 / 5 = 2.0, above a body 1.8 tall.
    /// </summary>
    private bool Hides(Vector3 chest, Vector3 eye)
    {
        var (sight, way) = (eye - chest, (Transform.Position - chest).Flat);
        float ahead = Vector3.Dot(way, sight.Flat.Normalized);
        return _shape is { } shape && ahead > 0
            && (way - (sight.Flat.Normalized * ahead)).Length() < shape.Radius + Margin + ArmsReach
            && chest.Y + (sight.Y * (ahead - shape.Radius) / sight.Flat.Length()) < Transform.Position.Y + shape.Height + Margin;
    }

    private void Open()
    {
        foreach (var material in Node.GetComponentsInChildren<SkinnedRenderer>().SelectMany(skin => skin.Materials))
        {
            // Noted before the exchange, because Close restores from this list.
            _opened.Add((material, material.Shader));
            material.Shader = Shader.Find(material.Shader.Name == "Kit/Glow" ? "Kit/PeepholeBodyGlow" : "Kit/PeepholeBody") ?? material.Shader;
        }
    }

    private void Close()
    {
        _opened.ForEach(opened => opened.Material.Shader = opened.Shader);
        _opened.Clear();
        _opening = 0;
    }
}
