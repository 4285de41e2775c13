/*
 * Turns a model name and an entity kind into the place of a template, then fetches that template.
 * Parse splits the name into group and name at a separator chosen by kind, and returns null for a
 * malformed one. Fetch asks the world's proxies first for three of the kinds, and otherwise loads
 * by category, group and name.
 */
using Engine.Content;

namespace Client.Ui;

/// <summary>Where the template of a model for an image lies. Without a category there is nothing to load.</summary>
internal sealed record ModelSource(EntityType Kind, string? Category, string Group, string Name)
{
    public static ModelSource? Parse(string modelName, EntityType kind)
    {
        var (separator, category, prefix) = kind switch
        {
            EntityType.NPC => ('/', ResConst.NPC_CATEGORY, ""),
            EntityType.MONSTER => ('/', ResConst.MONSTER_CATEGORY, ""),
            EntityType.PLAYER => ('/', ResConst.CHARACTER_CATEGORY, ""),
            EntityType.WU_HUN => ('#', ResConst.WU_HUN_CATEGORY, ""),
            EntityType.MOUNT => ('#', ResConst.MOUNT_CATEGORY, ""),
            EntityType.WING => ('#', ResConst.EQUIPMENT_CATEGORY, ResConst.WING + "/"),
            EntityType.WEAPON => ('/', ResConst.EQUIPMENT_CATEGORY, ResConst.WEAPON + "/"),
            _ => (default(char), (string?)null, ""),
        };
        if (category is null)
        {
            return new ModelSource(kind, null, "", modelName);
        }

        string[] parts = modelName.Split(separator);
        // A third part is ignored for the other kinds: as NPC, a/b/c gives group a and name b, but
        // as MONSTER it is refused.
        if (parts.Length < 2 || (parts.Length > 2 && kind is EntityType.MONSTER or EntityType.PLAYER))
        {
            LogManager.LogError("'paths.Length' is not 2.");
            return null;
        }

        // As WING, a#b gives the group ResConst.WING + "/a" and the name b. An empty half, as in
        // "a#", drops the category, so Fetch can answer only from a proxy.
        return new ModelSource(kind, parts is [not "", not "", ..] ? category : null, prefix + parts[0], parts[1]);
    }

    /// <summary>At once if the world has the template already.</summary>
    public void Fetch(Action<Template?> then)
    {
        var cached = Kind switch
        {
            EntityType.WU_HUN => ProxyUtil.WuHunProxy?.GetWuHunPrefab(Name, out var companion) == true ? companion : null,
            EntityType.MOUNT => ProxyUtil.MountProxy?.GetMountPrefab(Name),
            EntityType.WING => ProxyUtil.AvatarProxy?.GetWingPrefab(Name),
            _ => null,
        };
        if (cached.Alive() is not null)
        {
            then(cached);
        }
        else if (Category is not null)
        {
            // The cast gives null when something other than a template was loaded, so the callback
            // must accept null. Without a category it is not called at all.
            ResUtil.LoadPrefab(Category, Group, Name, loaded => then(loaded as Template));
        }
    }
}
