namespace Client.Players;

/// <summary>A heavy blow puts a body back at once. Its figure starts where the body stood, and is seen flying after it.</summary>
internal sealed class Recoil : Component
{
    private const float Seconds = 0.15f;

    private Transform? _figure;
    private Vector3 _offset;
    private float _secondsLeft;

    public static void Throw(Player player, Vector3 to)
    {
        var from = player.Transform.Position;
        player.NavMeshAgent?.Warp(to);

        // A mount carries the figure itself.
        if (player.MountTF is null && player.GetComponent<AvatarInfo>()?.body.Alive()?.Transform.Parent is { } figure && figure != player.Transform)
        {
            (player.GetComponent<Recoil>() ?? player.Node.AddComponent<Recoil>()).Begin(figure, from - player.Transform.Position);
        }
    }

    protected override void OnLateFrame()
    {
        if (_secondsLeft > 0)
        {
            _secondsLeft -= Time.Delta;
            Place();
        }
    }

    protected override void OnDisable()
    {
        _secondsLeft = 0;
        Place();
    }

    private void Begin(Transform figure, Vector3 offset)
    {
        (_figure, _offset, _secondsLeft) = (figure, offset, Seconds);
        Place();
    }

    private void Place()
    {
        var behind = _offset * (MathF.Max(0, _secondsLeft) / Seconds);
        _figure.Alive()?.LocalPosition = Transform.InverseTransformPoint(Transform.Position + behind);
    }
}
