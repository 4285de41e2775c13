namespace Client.Monsters;

/// <summary>
/// On a companion's figure: it flies at its owner's shoulder, while the body follows them on the ground.
/// It keeps to the shoulder that is farther from the camera, and covers neither its owner nor what they do.
/// </summary>
public sealed class ShoulderFlight : Component
{
    private const float SettlingSeconds = 0.15f;

    // How far its shoulder must have turned towards the camera.
    private const float ChangeOfSides = 0.3f;

    // To the side, up and ahead, from the point over its owner's head. A mount lifts that.
    private static readonly Vector3 Place = new(0.5f, -0.66f, -0.35f);

    private WuHun? _companion;
    private Vector3? _fromOwner;
    private float _side = 1;

    protected override void OnCreate() => _companion = Node.GetComponentInParent<WuHun>();

    // It comes from where the body stands.
    protected override void OnEnable() => _fromOwner = null;

    protected override void OnLateFrame()
    {
        if (_companion is null || WuHunUtil.GetOwner(_companion.OwnerObjID).Alive() is not { Transform: var owner } player)
        {
            return;
        }

        if (ManagerUtil.CameraManager?.MainCameraTF is { } camera && Vector3.Dot(owner.Right * _side, camera.Forward.Flat.Normalized) < -ChangeOfSides)
        {
            _side = -_side;
        }

        var place = player.HealthBarParent.Position - owner.Position + owner.Right * (_side * Place.X) + Vector3.Up * Place.Y + owner.Forward * Place.Z;
        float share = 1 - MathF.Exp(-Time.Delta / SettlingSeconds);
        var fromOwner = Vector3.Lerp(_fromOwner ?? Transform.Position - owner.Position, place, share);
        _fromOwner = fromOwner;
        Transform.SetPositionAndRotation(owner.Position + fromOwner, Quaternion.Slerp(Transform.Rotation, owner.Rotation, share));
    }
}
