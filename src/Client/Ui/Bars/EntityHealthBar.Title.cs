/*
 * Shows a title over a health bar: a spawned copy of a template, and a line of text with a rose at
 * either end. UpdateTitle gives the old copy back, then takes the template from TitleProxy or
 * loads it, and SetTitle spawns the copy and counts a reference to the template. ReturnTitle and
 * ForgetTitle undo that. _titleRequest ties a pending load to the call that began it.
 */
using Engine.Content;

namespace Client.Ui;

// A player's title: a template that is loaded on demand and shared, and a text between two roses.
public sealed partial class EntityHealthBar
{
    public const int ROSE_OFFSET = 32;

    private const string TitlePool = "Title";

    private Node? _titleGO;
    private string? _countedTitle;

    // Counts the wishes for a title, so that a template that arrives late can tell whether it is still the one.
    private int _titleRequest;

    /// <summary>The resource is "group/name", or empty for no title.</summary>
    public void UpdateTitle(string? titleResource)
    {
        if (ProxyUtil.TitleProxy is not { } titles)
        {
            return;
        }

        ReturnTitle();
        // Parts after the second are ignored, and a text without a slash ends here, with the old
        // title already gone.
        if (titleResource?.Split('/') is not [var group, var name, ..])
        {
            return;
        }

        if (titles.GetTitlePrefab(name, out var cached) && cached.IsAlive())
        {
            SetTitle(cached);
            return;
        }

        // Taken after ReturnTitle has raised the counter. If this call holds 5 and another
        // UpdateTitle raises it to 6 during the load, the callback still shares its template but
        // spawns nothing.
        int request = _titleRequest;
        ResUtil.LoadPrefab("Title", group, name, asset =>
        {
            AppFacade.Instance.SendNotification(NotiConst.RESOURCE, group, "UnloadAssetBundle");
            var template = Share(titles, name, asset as Template);
            if (this.IsAlive() && request == _titleRequest)
            {
                SetTitle(template);
            }
        });
    }

    public void UpdateTitleText(string? titleText)
    {
        TitleTextContainerVisible = !string.IsNullOrEmpty(titleText);
        _widgets?.TitleText.Value = titleText ?? "";
        if (_widgets is not null && !string.IsNullOrEmpty(titleText))
        {
            // The rectangle is as wide as its text, but only once the canvas has been laid out.
            float reach = _widgets.TitleText.Extent.X / 2 + ROSE_OFFSET;
            // An extent of 100 gives 100 / 2 + 32 = 82, so the roses stand at -82 and 82.
            _widgets.RoseLeft.LocalPosition = new(-reach, 0, 0);
            _widgets.RoseRight.LocalPosition = new(reach, 0, 0);
        }
    }

    public void UpdateTitlePosition()
    {
        bool hasFaction = !string.IsNullOrEmpty(_barInfo.factionName);
        // A faction name lifts both containers by 35 and keeps the 20 between them.
        _widgets?.TitleContainer.LocalPosition = new(0, hasFaction ? 125 : 90, 0);
        _widgets?.TitleTextContainer.LocalPosition = new(0, hasFaction ? 105 : 70, 0);
    }

    /// <summary>
    /// Two bars may load one title at the same time. The first template to arrive is stored; the
    /// second load gets that live one back, so both bars spawn from the same template.
    /// </summary>
    private static Template? Share(TitleProxy titles, string name, Template? loaded)
    {
        if (!titles.GetTitlePrefab(name, out var cached))
        {
            titles.AddTitlePrefabImmediately(name, loaded);
        }
        else if (cached.IsAlive())
        {
            return cached;
        }
        else
        {
            LogManager.LogAlertDebug("The title prefab is already existed. titleName:" + name);
            titles.ModifyTitlePrefab(name, loaded);
        }

        return loaded;
    }

    private void SetTitle(Template? titlePrefab)
    {
        if (!Require.That(titlePrefab, "SetTitle failed. titlePrefab is null.", out var template))
        {
            return;
        }

        _titleGO = ObjectPoolUtil.Spawn(template, Vector3.Zero, Quaternion.Identity, TitlePool);
        if (_titleGO?.Transform is { } title)
        {
            _countedTitle = template.Name;
            ProxyUtil.TitleProxy?.AddTitlePrefabRef(_countedTitle);
            title.SetParent(_widgets?.TitleContainer, keepWorldPose: false);
            _titleGO.SetLayerInChildren(Node.Layer);
            (title.LocalPosition, title.LocalScale) = (template.Root.Transform.LocalPosition, template.Root.Transform.LocalScale);
        }
    }

    private void ReturnTitle()
    {
        if (_titleGO.IsAlive())
        {
            ObjectPoolUtil.Despawn(_titleGO, TitlePool, returnToPool: true);
        }

        ForgetTitle();
    }

    private void ForgetTitle()
    {
        // Raised even when no title is shown, so that a load still under way is outdated too.
        _titleRequest++;
        _titleGO = null;
        if (_countedTitle is { } name)
        {
            // Cleared so that a second call can't lower the count again.
            _countedTitle = null;
            ProxyUtil.TitleProxy?.RemoveTitlePrefabRef(name);
        }
    }
}
