using Engine.Rendering;

namespace Client.Combat;

/// <summary>The flash on a button whose skill is ready again: runs the clock that its shader reads.</summary>
[Exported]
public sealed class SkillCDEffect : Component
{
    public const float EFFECT_TIME = 1;

    /// <summary>Where the shader's clock starts.</summary>
    public const float TIME_OFFSET = 0.9f;

    private static readonly PropertyId TimeValue = "_timeValue";

    private readonly PropertyBlock _block = new();
    private Renderer? _renderer;
    private float _secondsLeft;

    public void PlayCDEffect()
    {
        _secondsLeft = EFFECT_TIME;
        _renderer?.Enabled = true;
    }

    protected override void OnCreate() => _renderer = Require.Found(GetComponent<Renderer>(), "_renderer is null. " + Name);

    protected override void OnFrame()
    {
        if (_secondsLeft <= 0)
        {
            _renderer?.Enabled = false;
            return;
        }

        _secondsLeft -= Time.Delta;
        _block.SetFloat(TimeValue, TIME_OFFSET + EFFECT_TIME - _secondsLeft);
        _renderer?.SetPropertyBlock(_block);
    }
}
