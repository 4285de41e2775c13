using Engine.Content;
using Engine.Effects;

namespace Client.Combat;

/// <summary>Spawns an effect or a hit-box from the pool "Fx", as far as the budget of particle systems allows.</summary>
public sealed partial class AnimatorStateSpawnEvent : AnimatorStateEvent
{
    public Template? spawnThis;

    /// <summary>Where. Without it and without a name: at the skill's target if it has one, else at the owner.</summary>
    public Transform? transform;

    public string transformName = "";

    /// <summary>A factor on the size of the particles; 0 leaves it.</summary>
    public float size = 1;

    public bool attach;

    /// <summary>It ends by itself, whatever becomes of the state.</summary>
    public bool selfManagement;

    public bool useRootScale = true;
    public bool useOrgRotation;
    public bool useOwnerRotationY;

    /// <summary>The speed of its particle systems; 0 leaves the template's.</summary>
    public float playbackSpeed = 1;

    /// <summary>Seconds after which it is taken back, if above 0.</summary>
    public float activeTime = -1;

    public bool delayDespawnForParticle;

    /// <summary>An interruption of the state takes it back.</summary>
    public bool despawnOnExit;

    /// <summary>An effect on the screen, for the local player only.</summary>
    public bool isForUI;

    public Vector2 uiPos;
    public Vector3 uiScale = Vector3.One;

    // Those that neither a timer nor they themselves are known to end, and those that hang on the owner.
    private readonly List<SpawnHandle> _tracked = [];
    private readonly List<SpawnHandle> _attached = [];
    private List<ParticleEmitter> _templateSystems = [];
    private float _templateSizeFactor = 1;
    private Entity? _entity;
    private bool _isPlayers;
    private bool _hasDamage;

    public override void Init(Node? owner, int animatorStateNameHash)
    {
        if (Exists(owner))
        {
            base.Init(owner, animatorStateNameHash);
            (_entity, _isPlayers) = (owner.GetComponent<Entity>(), owner.Tag == Tags.PLAYER);
            Preload();
        }
    }

    /// <summary>Reads the template; nothing is put into the pool.</summary>
    public void Preload()
    {
        if (spawnThis.Alive()?.Root is { } root)
        {
            _templateSystems = root.GetComponentsInChildren<ParticleEmitter>(includeInactive: true);
            _templateSizeFactor = root.GetComponent<ParticleSystemControl>()?.startSizeMultiply ?? 1;
            _hasDamage = root.GetComponentInChildren<Damage>(includeInactive: true) is not null;
        }
    }

    public override void Execute(Node owner)
    {
        if (!spawnThis.IsAlive() || ManagerUtil.QualityManager is not { } quality || ManagerUtil.ParticleSystemManager is not { } particles)
        {
            return;
        }

        ExecutionDone = true;
        if (!MaySpawn(owner, (GameQuality)quality.Quality, particles.ActiveParticleSystemCount))
        {
            return;
        }

        if (ManagerUtil.ObjectPoolManager is null)
        {
            LogManager.LogError("_objectPoolManager is null.");
        }

        if (PlaceFor(owner) is var (position, rotation)
            && Spawning.Effect(spawnThis, position, useOrgRotation ? spawnThis.Root.Transform.LocalRotation : rotation) is { } spawned)
        {
            Fit(spawned, owner, spawnThis.Root.Transform.LocalScale);
            PlanEnd(new(spawned));
            if (message.Length > 0)
            {
                Messenger.SendGlobalMsg(message, spawned);
            }

            if (isForUI)
            {
                ShowOnScreen(spawned);
            }
        }
    }

    public override void Exit(Node owner, bool isInterrupted)
    {
        if (despawnOnExit && isInterrupted)
        {
            DespawnAll(_tracked);
        }
    }

    // What hangs on the owner would otherwise lie in the owner's pool, and play again on the next character.
    public override void OnDisable(Node owner)
    {
        DespawnAll(_tracked);
        DespawnAll(_attached);
    }

    public void Despawn(object? param, float passTime)
    {
        if (param is SpawnHandle handle)
        {
            Despawn(handle);
        }
        else if (param is Node node)
        {
            Despawn(new(node));
        }
    }

    public void FixPlaybackSpeedByAnimSpeedRatio() => playbackSpeed *= AnimSpeedRatio;

    private static void Keep(List<SpawnHandle> handles, SpawnHandle handle)
    {
        handles.RemoveAll(static kept => !kept.IsCurrent);
        handles.Add(handle);
    }

    private static bool HasManagers()
    {
        bool hasBoth = ManagerUtil.ObjectPoolManager is not null && ManagerUtil.TimerManager is not null;
        if (!hasBoth)
        {
            LogManager.LogError("游戏非正常运行。 isForUI测试状态！ ");
        }

        return hasBoth;
    }

    /// <summary>Beyond the budget only the local player's effects and the hit-boxes of bosses are spawned.</summary>
    private bool MaySpawn(Node owner, GameQuality quality, int activeSystems)
    {
        if (ParticleSystemConst.BudgetOf(quality) is not { } budget)
        {
            LogManager.LogError("Spawn Particle Effect Failed. invalid game quality: " + (int)quality);
            return false;
        }

        var behind = owner.GetComponent<OwnerInfo>()?.OwnerEntity;
        bool isLocal = IsLocal(_entity) || IsLocal(behind);
        return (isLocal || activeSystems < budget || (_hasDamage && (IsBoss(_entity) || IsBoss(behind))))
            && (!isForUI || !HasManagers() || isLocal);

        static bool IsLocal(Entity? entity) => entity is not null && EntityUtil.IsMaster(entity.ObjID);
        static bool IsBoss(Entity? entity) => entity is not null && EntityUtil.IsBossMonster(entity.ObjID);
    }

    private void PlanEnd(SpawnHandle spawned)
    {
        if (activeTime > 0)
        {
            Spawning.After(activeTime, Despawn, spawned, withoutManager: "_timerManager is null.");
        }
        else if (!selfManagement)
        {
            Keep(_tracked, spawned);
        }

        if (attach)
        {
            Keep(_attached, spawned);
        }
    }

    private void DespawnAll(List<SpawnHandle> handles)
    {
        foreach (var handle in handles)
        {
            Despawn(handle);
        }

        handles.Clear();
    }

    private void Despawn(SpawnHandle handle)
    {
        if (!handle.IsCurrent)
        {
            return;
        }

        if (delayDespawnForParticle && handle.Node.ActiveInHierarchy && handle.Node.GetComponent<AutoDestroyParticle>() is { } ending)
        {
            ending.Stop();
            handle.Node.GetComponent<Damage>()?.Enabled = false;
        }
        else
        {
            EffectPool.GiveBack(handle.Node);
        }
    }

    private void ShowOnScreen(Node spawned)
    {
        spawned.SetLayerInChildren(Layers.UI);
        if (HasManagers())
        {
            AppFacade.Instance.SendNotification("ShowSkillEffect", new object[] { spawned, uiPos, uiScale });
        }
        else if (Scenes.FindAll<SkillEffectPanel>() is [var panel, ..])
        {
            panel.ShowSkillEffect(spawned, uiPos, uiScale);
        }
        else
        {
            LogManager.LogError("can not find 'SkillEffectPanel'");
        }
    }
}
