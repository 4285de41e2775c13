/*
 * Finds the place for a spawned object and then fits it to its owner. PlaceFor prefers the given
 * or named transform, then a target from Aim, then the owner. Fit sets rotation, layer, owner
 * data, scale, parent and opacity, and tunes the particles last, because their factor may depend
 * on the final local scale. It relies on what Init and Preload have stored.
 */
using Engine.Effects;

namespace Client.Combat;

public sealed partial class AnimatorStateSpawnEvent
{
    /// <summary>What a form or a spawned object spawns belongs to the character behind it.</summary>
    public void SetUpOwnerInfo(Node spawnedGO, Node ownerGO) => CharacterUtil.AddOwnerInfo(spawnedGO, OwnerInfo.Behind(ownerGO));

    private (Vector3 Position, Quaternion Rotation)? PlaceFor(Node owner)
    {
        // A transform found by name is kept and searched for again only once it is gone. If
        // nothing bears the name the result is null, and Execute spawns nothing.
        if (!transform.IsAlive() && transformName.Length > 0 && (transform = Named(owner.Transform)) is null)
        {
            LogManager.LogError($"transform is null. transformName:{transformName}; spawnThis:{spawnThis?.Name}; owner:{owner.Name}.");
            return null;
        }

        // Aim supplies a point only; the rotation is then still the owner's.
        return transform.IsAlive() ? (transform.Position, transform.Rotation) : (Aim() ?? owner.Transform.Position, owner.Transform.Rotation);
    }

    /// <summary>
    /// A WuHun without a living target gives null and does not go on to the skill's target, so its
    /// effect appears at the owner.
    /// </summary>
    private Vector3? Aim() => _entity switch
    {
        WuHun companion => companion.GetAttackTarget().Alive()?.Transform.Position,
        not null when EntityUtil.GetEntitySkillInfo(_entity.ObjID) is { } skills && skills.GetSkillTarget(StateNameHash, out var point) => point,
        _ => null,
    };

    /// <summary>
    /// Searches depth first, the node itself before its children; of several with the same name,
    /// the first one met wins.
    /// </summary>
    private Transform? Named(Transform node)
    {
        var found = node.Name == transformName ? node : null;
        for (int i = 0; found is null && i < node.ChildCount; i++)
        {
            found = Named(node.GetChild(i));
        }

        return found;
    }

    private void Fit(Node spawned, Node owner, Vector3 templateScale)
    {
        var pose = spawned.Transform;
        if (useOwnerRotationY)
        {
            // Added to the turn it already has: a template turned by 30 with useOrgRotation, and
            // an owner at 90, give 120.
            pose.EulerAngles += new Vector3(0, owner.Transform.EulerAngles.Y, 0);
        }

        if (!spawned.ActiveInHierarchy)
        {
            LogManager.LogAlert("spawnedObj is not active", "AnimatorStateSpawnEvent.Execute");
        }

        if (_entity.IsAlive() && EntityUtil.IsWuHun(_entity.Node))
        {
            spawned.SetLayerInChildren(Layers.PLAYER_MELEE);
        }

        // Looks at the root only. A plain effect with neither component gets no owner and no
        // damage data.
        if (spawned.GetComponent<Damage>() is not null || spawned.GetComponent<OwnerInfo>() is not null)
        {
            Arm(spawned, owner);
        }

        // An object from the pool may still have the scale of its last use.
        pose.LocalScale = templateScale;
        if (attach)
        {
            pose.SetParent(transform.Alive() ?? owner.Transform);
        }

        if (useRootScale)
        {
            // An attached object gets its parent's scale through the hierarchy, so its own goes
            // back to the template's. A free one is multiplied: template 1 and owner 2 give 2.
            pose.LocalScale = attach ? templateScale : templateScale * owner.Transform.LocalScale;
        }

        if (_isPlayers)
        {
            EffectOpacity.Set(spawned, OwnerInfo.Behind(owner));
        }

        if (playbackSpeed > 0 || size > 0 || useRootScale)
        {
            TuneParticles(spawned);
        }
    }

    private void Arm(Node spawned, Node owner)
    {
        if (_isPlayers && owner.Tag == Tags.PLAYER)
        {
            spawned.Layer = Layers.PLAYER_MELEE;
        }

        SetUpOwnerInfo(spawned, owner);
        CharacterUtil.GenerateDamageInformation(spawned, owner);
    }

    private void TuneParticles(Node spawned)
    {
        // The list is rented and goes back when the method ends, so nothing may hold on to it.
        using var _ = ListPool<ParticleEmitter>.Rent(out var systems);
        spawned.GetComponentsInChildren(systems, includeInactive: true);
        // A size of 0 counts as 1, and of the scale only X is used: size 1.5 with a scale of 2
        // gives 3.
        float factor = (size > 0 ? size : 1) * (useRootScale ? spawned.Transform.LocalScale.X : 1);
        for (int i = 0; i < systems.Count; i++)
        {
            // From the template again, or an instance would grow with every use.
            float plain = systems.Count == _templateSystems.Count
                ? _templateSystems[i].StartSizeMultiplier * _templateSizeFactor
                : systems[i].StartSizeMultiplier;
            // A template multiplier of 0.5, a template factor of 2 and a factor of 3 give 3 on
            // every use. If the number of systems differs from the template's, they cannot be
            // paired by index, and the instance's present value is the base.
            systems[i].StartSizeMultiplier = plain * factor;
            if (playbackSpeed > 0)
            {
                systems[i].SimulationSpeed = playbackSpeed;
            }
        }
    }
}
