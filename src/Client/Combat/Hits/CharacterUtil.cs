/*
 * Answers questions about a character's size, visibility and foes, and passes ownership, impact
 * effects and the form's mark to what it spawns. Distances are measured from the character's edge,
 * using a radius that is worked out once and kept by instance ID in Memory. Memory also holds the
 * tag lists that GetTargetSearchLayers hands out.
 */
using Engine.Navigation;
using Engine.Physics;

namespace Client.Combat;

/// <summary>A character's size and camp, and what it hands on to the things that it spawns.</summary>
public static class CharacterUtil
{
    /// <summary>As it was when first asked for.</summary>
    public static float GetCharacterRadius(Node character)
    {
        var radii = Services.Get<Memory>().Radii;
        if (!radii.TryGetValue(character.InstanceId, out float radius))
        {
            // The collider's radius wins over the walk agent's, and with neither it is 0. Just the
            // X scale counts: a radius of 0.5 at world scale 2 is kept as 1.
            float unscaled = character.GetComponent<CharacterCollider>()?.Radius ?? character.GetComponent<WalkAgent>()?.Radius ?? 0;
            radius = radii[character.InstanceId] = unscaled * character.Transform.WorldScale.X;
        }

        return radius;
    }

    /// <summary>From the character's edge to the point; 0 inside it.</summary>
    public static float GetDistanceWithoutRadius(Node withoutRadiusObj, Vector3 point, bool ignoreVerticalOffset)
    {
        var apart = withoutRadiusObj.Transform.Position - point;
        // With a radius of 1.5, a point 5 away gives 3.5 and a point 1 away gives 0.
        return Math.Max(0, (ignoreVerticalOffset ? apart.Flat : apart).Length() - GetCharacterRadius(withoutRadiusObj));
    }

    /// <summary>
    /// Takes off the first node's radius alone; obj2 counts as a point at its position.
    /// </summary>
    public static float GetDistanceWithoutRadius(Node withoutRadiusObj, Node obj2, bool ignoreVerticalOffset) =>
        GetDistanceWithoutRadius(withoutRadiusObj, obj2.Transform.Position, ignoreVerticalOffset);

    /// <summary>
    /// The test is strict, so a scale equal to the threshold counts as not visible.
    /// </summary>
    public static bool IsVisibleCharacter(Node character, float threshold) => character.Transform.LocalScale.X > threshold;

    public static OwnerInfo AddOwnerInfo(Node target, Node? ownerObject)
    {
        // Reuses a record already on the target, so a second call replaces the owner instead of
        // adding another component; a null owner clears it.
        var record = target.GetOrAddComponent<OwnerInfo>();
        record.OwnerGO = ownerObject;
        return record;
    }

    public static OwnerInfo AddOwnerInfo(Node target, OwnerInfo ownerInfo)
    {
        var record = target.GetOrAddComponent<OwnerInfo>();
        record.Copy(ownerInfo);
        return record;
    }

    /// <summary>A hit-box without impacts of its own gets its spawner's, and anything that a form spawns gets the form's mark.</summary>
    public static void GenerateDamageInformation(Node target, Node spawner)
    {
        // Starts from the root so that a spawner deep in the hierarchy, such as a weapon, still
        // finds impacts held elsewhere on its character.
        var root = spawner.Transform.Root.Node;
        if (target.GetComponent<ImpactFXInfo>() is null && target.GetComponent<Damage>() is { } hitBox
            && root.GetComponentInChildren<ImpactFXInfo>() is { } impacts)
        {
            // Damage looks for this component in its OnCreate alone, so a copy added later has to
            // be assigned by hand.
            hitBox.ImpactFXInfo = CommonFunc.CopyComponent(impacts, target);
            hitBox.ImpactFXInfo.InitPresetSetting();
        }

        MorphAttribute.PassOn(root, target);
    }

    /// <summary>The tags of the other camp.</summary>
    public static List<string>? GetTargetSearchLayers(Node character)
    {
        switch (character.Tag)
        {
            case Tags.PLAYER:
                // This is the list held in Memory, not a copy; changing it would change later
                // answers.
                return Services.Get<Memory>().PlayersFoes;
            case Tags.MONSTER:
                return Services.Get<Memory>().MonstersFoes;
            default:
                LogManager.LogAlertDebug($"[Get Empty TargetSearchTags] {character.Name} with tag : {character.Tag}", "CharacterUtil.GetTargetSearchTags");
                return null;
        }
    }

    /// <summary>Whether there is a hit-box anywhere below the node.</summary>
    public static bool CheckObjectChildNeedOwnerInfo(Node? checkGO)
    {
        if (!checkGO.IsAlive())
        {
            LogManager.LogError("checkGO is null.");
            return false;
        }

        // The search takes in the node itself, so its own hit-box is ruled out; inactive ones
        // below it count.
        return checkGO.GetComponentsInChildren<Damage>(includeInactive: true).Exists(hitBox => hitBox.Node != checkGO);
    }

    private sealed class Memory
    {
        public Dictionary<int, float> Radii { get; } = [];

        public List<string> PlayersFoes { get; } = [Tags.MONSTER];

        public List<string> MonstersFoes { get; } = [Tags.PLAYER];
    }
}
