/*
 * Dissolves renderers in steps: OnStart records each target's renderer and present materials,
 * PlayDissolve covers the slots with the dissolve material and restarts the clock, and OnFrame
 * writes the progress to "_Amount" until fadeTime has passed. PlayDissolve needs the renderers
 * from OnStart; before that it only logs alerts for the targets. ResetDissove puts the recorded
 * materials back, but touches neither the clock nor the property blocks.
 */
using Engine.Rendering;

namespace Client.Presentation;

public sealed class DissolvedObject
{
    public Node? targetObject;
    public Material? dissolveMaterial;

    /// <summary>One for each slot.</summary>
    [Transient]
    public Material[]? oldMaterial;

    /// <summary>
    /// Stays null when the target node is missing or has no renderer; the methods below then pass
    /// over this target.
    /// </summary>
    [Transient]
    public Renderer? renderer;
}

/// <summary>A piece of equipment that dissolves with its bearer, by a <see cref="DissolvedController"/> of its own.</summary>
public sealed class DissolvedEquip
{
    public string equipName = "";

    [Transient]
    public Node? equipObj;

    [Transient]
    public DissolvedController? dissolvedCtrl;
}

/// <summary>Swaps its targets to a shared dissolve material, and fades them out or in through property blocks.</summary>
public sealed class DissolvedController : Component
{
    public bool playAwake;
    public bool fadeOut = true;
    public float fadeTime = 2;
    public DissolvedObject?[] targets = [];

    private readonly PropertyBlock _block = new();
    private bool _isRunning;
    private float _elapsed;

    public void PlayDissolve()
    {
        foreach (var (i, target) in targets.Index())
        {
            if (target?.renderer.Alive() is { } renderer)
            {
                DissolveControl.Cover(renderer, target.dissolveMaterial);
            }
            else
            {
                LogManager.LogAlertDebug(target is null ? $"PlayDissolve. target is null. i:{i}" : $"PlayDissolve. targetRenderer is null. i:{i}");
            }
        }

        (_isRunning, _elapsed) = (true, 0);
    }

    public void ResetDissove()
    {
        foreach (var target in targets)
        {
            if (target?.oldMaterial is { } materials)
            {
                target.renderer.Alive()?.Materials = materials;
            }
        }
    }

    public void DissolveAmount(float amount)
    {
        foreach (var target in targets)
        {
            if (target?.renderer.Alive() is { } renderer)
            {
                // The block is shared by all targets, so it is first loaded with this renderer's
                // own values. Otherwise SetPropertyBlock would overwrite them with those of the
                // target before.
                renderer.GetPropertyBlock(_block);
                _block.SetFloat(DissolveControl.Amount, amount);
                renderer.SetPropertyBlock(_block);
            }
        }
    }

    protected override void OnCreate() => _isRunning = playAwake;

    protected override void OnStart()
    {
        foreach (var target in targets)
        {
            if (target?.targetObject.Alive()?.GetComponent<Renderer>() is { } renderer)
            {
                (target.renderer, target.oldMaterial) = (renderer, renderer.Materials);
            }
        }
    }

    protected override void OnFrame()
    {
        if (_isRunning && _elapsed < fadeTime)
        {
            _elapsed += Time.Delta;
            // With fadeTime 2 and 0.5 s elapsed this gives 0.25 when fading out and 0.75 when
            // fading in. Time is added first, so the last step can pass the end: 2.1 s gives 1.05.
            DissolveAmount(fadeOut ? _elapsed / fadeTime : 1 - _elapsed / fadeTime);
            _isRunning = _elapsed <= fadeTime;
        }
    }
}
