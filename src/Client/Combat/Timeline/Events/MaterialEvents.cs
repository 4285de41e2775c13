/*
 * Changes how a character or node is drawn during an animator state: by fading it, swapping its
 * material or flashing a colour. In each case Init gathers the renderers and Execute works on that
 * stored set, skipping those destroyed since. What follows differs: a fade is not undone, a
 * swapped material is put back by Exit, and a flash is ended by a timer.
 */
using Engine.Rendering;
using Engine.Tweening;

namespace Client.Combat;

/// <summary>Fades what is drawn on and below a node.</summary>
public sealed class AnimatorStateFadeEvent : AnimatorStateEvent
{
    public Node? target;
    public float fadeTime;
    public float fadeToAlpha;
    public bool hideOnAlphaZero = true;

    /// <summary>
    /// Null when there was no living target at Init, which keeps CanApplyFade false. Renderers
    /// added below the target later are not faded.
    /// </summary>
    private List<Renderer>? _renderers;

    public bool CanApplyFade => target is not null && _renderers is not null;

    private bool EndsHidden => hideOnAlphaZero && fadeToAlpha == 0;

    public override void Init(Node? owner, int animatorStateNameHash)
    {
        base.Init(owner, animatorStateNameHash);
        _renderers = target.Alive()?.GetComponentsInChildren<Renderer>();
    }

    public override void Execute(Node owner)
    {
        // Without a target or renderers the event stays undone. A target destroyed after Init
        // still counts as done, though nothing is left to fade.
        ExecutionDone |= CanApplyFade;
        if (!CanApplyFade || !target.IsAlive())
        {
            return;
        }

        // With fadeToAlpha 0 and fadeTime 0 the target is switched off here and no tween starts.
        // With fadeTime 0.5 it is first switched on, even if it was hidden, and FadeComplete hides
        // it at the end.
        bool hidesAtOnce = EndsHidden && fadeTime == 0;
        target.SetActive(!hidesAtOnce);
        if (!hidesAtOnce)
        {
            // Each renderer's tween reports its own end, so three renderers can call FadeComplete
            // three times; the first call already hides the target.
            _renderers!.ForEach(renderer => renderer.Alive()?.TweenAlpha(fadeToAlpha, fadeTime).Then(FadeComplete));
        }
    }

    public void FadeComplete()
    {
        if (EndsHidden)
        {
            target.Alive()?.SetActive(false);
        }
    }
}

/// <summary>Draws the owner's body with another material for the rest of the state.</summary>
public sealed class AnimatorStateChangeMaterialEvent : AnimatorStateEvent
{
    /// <summary>Any exit of the state brings the old material back.</summary>
    public bool stopWhenInterrupt = true;

    public Material? newMaterial;

    private SkinnedRenderer? _body;
    /// <summary>
    /// Not null only while a swap is waiting to be undone; Exit relies on this to know whether
    /// there is anything to restore.
    /// </summary>
    private Material? _oldMaterial;

    public override void Init(Node? owner, int animatorStateNameHash)
    {
        base.Init(owner, animatorStateNameHash);
        _body = owner?.GetComponentInChildren<SkinnedRenderer>();
    }

    public override void Execute(Node owner)
    {
        ExecutionDone = true;
        if (_body.Alive() is { SharedMaterial: { } material } body)
        {
            // Fired again before the exit, it must not take its own material for the body's.
            _oldMaterial ??= material;
            body.SharedMaterial = newMaterial;
        }
    }

    public override void Exit(Node owner, bool isInterrupted)
    {
        if (stopWhenInterrupt && _oldMaterial is not null)
        {
            _body.Alive()?.SharedMaterial = _oldMaterial;
            // Cleared so that the next Execute records afresh the material the body wears by then.
            _oldMaterial = null;
        }
    }
}

public enum MAApplyTarget
{
    CHARACTER,
    MELEE_WEAPON,
    RANGE_WEAPON,
}

/// <summary>Flashes the owner, or its weapons, in a colour.</summary>
public sealed class AnimatorStateMAEvent : AnimatorStateEvent
{
    public Color color = Color.White;
    public float maTime = 0.2f;
    public MAApplyTarget applyTarget;

    /// <summary>
    /// The usual colours are read once in Init, before this event tints anything, so a second flash
    /// during the first cannot record the flash colour as the usual one.
    /// </summary>
    private (Renderer Renderer, Color Usual)[] _tinted = [];

    public override void Init(Node? owner, int animatorStateNameHash)
    {
        base.Init(owner, animatorStateNameHash);
        // For CHARACTER this yields RANGE_WEAPON, which is then not used, because the owner itself
        // is searched.
        var kind = applyTarget == MAApplyTarget.MELEE_WEAPON ? EquipmentType.MELEE_WEAPON : EquipmentType.RANGE_WEAPON;
        IEnumerable<Node?> nodes = applyTarget == MAApplyTarget.CHARACTER
            ? [owner]
            : owner?.GetComponent<EquipmentManager>()?.GetEquipments(kind).Select(piece => piece.EquipmentGO) ?? [];
        _tinted =
        [
            .. nodes.SelectMany(node => node?.GetComponentsInChildren<Renderer>() ?? [])
                .Where(renderer => renderer.SharedMaterial?.HasProperty(PropertyId.Color) == true)
                .Select(renderer => (renderer, renderer.SharedMaterial!.Color)),
        ];
    }

    public override void Execute(Node owner)
    {
        ExecutionDone = true;
        Tint(color);
        // The timer ends the flash, not the exit from the state, so the colour returns even when
        // the state is left sooner.
        Spawning.After(maTime, MAFinished, owner);
    }

    public void MAFinished(object? ower, float passTime) => Tint(null);

    // A change of clothes destroys renderers.
    private void Tint(Color? flash)
    {
        foreach (var (renderer, usual) in _tinted)
        {
            renderer.Alive()?.Material.Color = flash ?? usual;
        }
    }
}
