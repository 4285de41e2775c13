/*
 * Keeps two dictionaries keyed by title name, one of templates and one of use counts, which change
 * independently of each other. Adding a template counts no use, and giving up the last use leaves
 * the template cached until CheckAndRemoveTitlePrefab sweeps it, which TitleCommand triggers on a
 * notification. Whoever shows a title must therefore call AddTitlePrefabRef before the next sweep,
 * and RemoveTitlePrefabRef once for each such call.
 */
using Engine.Content;

namespace Client.Players;

/// <summary>The templates of titles, reference-counted by the name plates that show them.</summary>
public sealed class TitleProxy() : BaseProxy(NAME)
{
    public new const string NAME = "TitleProxy";

    /// <summary>
    /// A name may be stored with a null template, so GetTitlePrefab can return true and still hand
    /// out null.
    /// </summary>
    private readonly Dictionary<string, Template?> _templates = [];
    private readonly Dictionary<string, int> _users = [];

    public bool GetTitlePrefab(string titleName, out Template? template) => _templates.TryGetValue(titleName, out template);

    public void AddTitlePrefab(string titleName, Template? template)
    {
        if (!_templates.TryAdd(titleName, template))
        {
            LogManager.LogAlertDebug($"The title prefab is already existed. titleName:{titleName}");
        }
    }

    /// <summary>For a caller who knows that the name is absent.</summary>
    public void AddTitlePrefabImmediately(string titleName, Template? template) => _templates.Add(titleName, template);

    public void ModifyTitlePrefab(string titleName, Template? template) => _templates[titleName] = template;

    public void RemoveTitlePrefab(string titleName) =>
        Require.Done(_templates.Remove(titleName), "The title prefab is not existed. titleName:", titleName);

    public void ClearTitlePrefab() => _templates.Clear();

    public void AddTitlePrefabRef(string titleName)
    {
        // An absent name leaves count at 0, so its first use is stored as 1 without an error.
        if (_users.TryGetValue(titleName, out int count) && count < 1)
        {
            LogManager.LogError($"AddTitlePrefabRef exception. invalid refCount.  titleName:{titleName} refCount:{count}");
        }

        _users[titleName] = ++count;
        Trace($"AddTitlePrefabRef. titleName:{titleName} refCount:{count}");
    }

    public void RemoveTitlePrefabRef(string titleName)
    {
        if (!_users.TryGetValue(titleName, out int count))
        {
            LogManager.LogError("[Noharm]The titlePrefabRef is not existed. titleName:" + titleName);
            return;
        }

        if (count <= 0)
        {
            LogManager.LogError($"RemoveTitlePrefabRef failed. invalid refCount.  titleName:{titleName} refCount:{count}");
            return;
        }

        _users[titleName] = --count;
        // Names without users leave the dictionary, so a stored count is at least 1, which
        // AddTitlePrefabRef checks.
        if (count == 0)
        {
            _users.Remove(titleName);
        }

        Trace($"RemoveTitlePrefabRef. titleName:{titleName} refCount:{count}");
    }

    /// <summary>Drops every template that no name plate shows.</summary>
    public void CheckAndRemoveTitlePrefab()
    {
        // A name without a count reads as 0. ToList fixes the names before the loop removes
        // entries from the dictionary that the lazy query reads.
        foreach (string unused in _templates.Keys.Where(name => _users.GetValueOrDefault(name) == 0).ToList())
        {
            _templates.Remove(unused);
        }
    }

    /// <summary>The counts stay: the titles that are still shown will be released.</summary>
    public override void OnClear() => ClearTitlePrefab();
}
