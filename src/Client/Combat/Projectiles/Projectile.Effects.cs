/*
 * Shows the effects that a missile leaves on its way and at its end. StartEffectTimers sets a
 * timer for each usable setting, the timer calls DisplayFXSetting, and that spawns the effect
 * through DisplayFX. The number of each timer is kept in its setting, so that CancelTimers can
 * stop those still to come.
 */
using Engine.Content;

namespace Client.Combat;

public sealed partial class Projectile
{
    /// <summary>
    /// Worked out at first use and then kept, so settings added to the list later don't count.
    /// </summary>
    private List<FXSetting> TimedEffects => field ??= fxSetting.enable ? fxSetting.fxSetting.FindAll(setting => setting.FX is not null) : [];

    /// <summary>Spawns it where the missile is. It may be a hit-box, and so gets the missile's camp and owner.</summary>
    public void DisplayFX(Template? template)
    {
        if (template.IsAlive() && ObjectPoolUtil.Spawn(template, Transform.Position, Transform.Rotation, EffectPool.Name) is { } effect)
        {
            AdjustFXLayer(effect);
            SetUpDerivativeOwnerInfo(effect);
            MorphAttribute.PassOn(Node, effect);
        }
    }

    public void DisplayFXSetting(object? param, float passTime)
    {
        if (param is not FXSetting setting)
        {
            LogManager.LogError("setting is null.");
        }
        else if (_phase != Phase.Dead)
        {
            // The timer has gone off, so CancelTimers must not find its number here. A fading
            // missile still gets its effects; a dead one doesn't.
            setting.StartTimeEventIdx = TimerManager.NoTimer;
            DisplayFX(setting.FX);
        }
    }

    public void AdjustFXLayer(Node effect)
    {
        // Other layers aren't passed on, and the effect then keeps its own.
        if (Node.Layer is Layers.PLAYER_MELEE or Layers.AI_BULLET)
        {
            effect.SetLayerInChildren(Node.Layer);
        }
    }

    public void SetUpDerivativeOwnerInfo(Node effect) => CharacterUtil.AddOwnerInfo(effect, _owner.Alive()?.OwnerGO);

    public void PreloadFXResource(FXSetting setting)
    {
        setting.StartTimeEventIdx = TimerManager.NoTimer;
        PreloadFXResource(setting.FX);
    }

    /// <summary>Only while a battle scene is loading.</summary>
    /// <returns>The name of the pool that it comes from.</returns>
    public string? PreloadFXResource(Template? template) =>
        template.IsAlive() && ManagerUtil.MySceneManager is { } scenes
        && (scenes.NextScene?.SceneType != SceneType.BATTLE || ManagerUtil.ObjectPoolManager?.Preload(template, EffectPool.Name, 1, false) is not null)
            ? EffectPool.Name
            : null;

    private void StartEffectTimers()
    {
        foreach (var setting in TimedEffects)
        {
            setting.StartTimeEventIdx = Spawning.After(setting.startTime, DisplayFXSetting, setting);
        }
    }

    /// <summary>
    /// Kill, OnDespawn and OnDestroy all come here, so it may run more than once for one flight.
    /// </summary>
    private void CancelTimers()
    {
        Spawning.Cancel(ref _lifeTimer);
        foreach (var setting in TimedEffects)
        {
            int timer = setting.StartTimeEventIdx;
            Spawning.Cancel(ref timer);
            setting.StartTimeEventIdx = timer;
        }
    }
}
