using Engine.Animation;

namespace Client.Ai;

/// <summary>Plays a motion on a piece of the owner's equipment, and tells its animator how fast the owner turns.</summary>
public sealed class EquipAnimatorControl : AIAction
{
    /// <summary>A tenth of a half turn in one frame is the full swing.</summary>
    private const float FacingParameterScaleRatio = 10;
    private const float FadeFraction = 0.1f;

    private Animator? _animator;
    private Vector3 _lastFacing;

    public string EquipmentName { get; set; } = "";

    public string Motion { get; set; } = "";

    public bool UpdateByFacing { get; set; }

    /// <summary>A float from -1 to 1; positive in a turn to the right.</summary>
    public string FacingParameter { get; set; } = "";

    /// <summary>Looks for the piece until it is there, since equipment is loaded later than its wearer.</summary>
    public void Init() => _animator = _animator.Alive()
        ?? Owner.GetComponent<EquipmentManager>()?.GetEquipment(EquipmentName)?.EquipmentGO.Alive()?.GetComponent<Animator>();

    protected override void OnEnter()
    {
        Init();
        _animator?.CrossFadeByFraction(Motion, FadeFraction);
        _lastFacing = Owner.Transform.Forward;
    }

    protected override void OnFrame()
    {
        Init();
        var facing = Owner.Transform.Forward;
        if (UpdateByFacing && FacingParameter.Length > 0)
        {
            _animator?.SetFloat(FacingParameter, Math.Clamp(FacingParameterScaleRatio * _lastFacing.SignedAngleTo(facing) / 180, -1, 1));
        }

        _lastFacing = facing;
    }
}
