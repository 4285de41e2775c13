using Engine.Pooling;
using Engine.Rendering;

namespace Client.Entities;

/// <summary>On a body: colours it for a moment when a blow lands. Whoever sets the body up lists its renderers.</summary>
internal sealed partial class HitFlash : Component, IPoolListener
{
    private int _timer = TimerManager.NoTimer;

    public List<Renderer> Renderers { get; private set; } = [];

    /// <summary>To which the renderers return.</summary>
    public Color BaseColor { get; private set; } = Color.White;

    public bool IsOn { get; private set; }

    /// <summary>Of a character on the map, if it has been set up.</summary>
    public static HitFlash? Of(int objID) => EntityUtil.GetEntity(objID)?.GetComponent<HitFlash>();

    /// <summary>Lists a renderer under the character whose part it is. False when it was listed already.</summary>
    public static bool List(Renderer renderer, Color color)
    {
        var flash = renderer.Node.GetComponentInParent<Entity>()?.Node.GetOrAddComponent<HitFlash>();
        if (flash is null || flash.Renderers.Contains(renderer))
        {
            return false;
        }

        // In the middle of a flash the material has the flash's colour, which must not become the one it returns to.
        flash.BaseColor = flash.IsOn ? flash.BaseColor : color;
        flash.Renderers.RemoveAll(replaced => replaced.Alive() is null);
        flash.Renderers.Add(renderer);
        return true;
    }

    /// <summary>One that shows already is neither begun anew nor made longer.</summary>
    public void Show(Color color)
    {
        if (!IsOn)
        {
            IsOn = true;
            Paint(color);
            _timer = TimerUtil.Once(EntityConst.ENTITY_DAMAGED_TIME, (_, _) => End());
        }
    }

    public void End()
    {
        TimerUtil.Remove(ref _timer);
        if (IsOn)
        {
            IsOn = false;
            Paint(BaseColor);
        }
    }

    public void Forget()
    {
        End();
        Renderers = [];
        BaseColor = Color.White;
    }

    public void OnSpawn()
    {
    }

    /// <summary>The pool's next user would take the flash's red for the body's own colour.</summary>
    public void OnDespawn() => Forget();

    private void Paint(Color color)
    {
        foreach (var material in Renderers.Where(renderer => renderer.Alive() is not null).SelectMany(renderer => renderer.Materials))
        {
            material.Color = color;
        }
    }
}
