/*
 * Binds the nodes of the loading screen's template, then shows the text and the progress value
 * that reach it as notifications. OnCreate subscribes first and then binds in a fixed order, since
 * the text and slider are looked up under the node that SetOrders stores; a missing piece ends the
 * chain and Decorate is skipped. Decorate may put a tip in the text and start loading another
 * picture, which ShowBackground receives later. The picture's bundle is given back by a timer
 * after the picture arrives, and again by OnDestroy.
 */
using Engine.Rendering;
using Engine.Ui;

namespace Client.Ui;

/// <summary>The loading screen: a picture, a tip or a word on the progress, and the bar.</summary>
public sealed class LoadingPanel : View
{
    /// <summary>
    /// The index is appended as it is, so index 2 loads bg_loading_002.
    /// </summary>
    private const string LOADING_BG = "bg_loading_00";
    private const int MIN_INDEX = 1;
    private const int MAX_INDEX = 3;

    /// <summary>This picture is in the template.</summary>
    private const int DEFAULT_BG_INDEX = 1;

    private const int PanelOrder = 9999;
    /// <summary>
    /// One above PanelOrder, so that the canvas with the text and bar sorts over the panel's own.
    /// </summary>
    private const int BarOrder = 10000;
    private const float FirstProgress = 0.03f;
    private const float ReleaseAfterSeconds = 0.2f;
    private const string Category = "Texture";
    private const string Group = "UI_Loading";
    private const string UpdateContent = "UpdateLoadingContent";
    private const string UpdateProgress = "UpdateLoadingProgress";

    private static readonly string[] Notifications = [UpdateContent, UpdateProgress];

    private Text? _loadingTxt;
    private Slider? _loadingSlider;
    private Image? _bgImage;
    private Transform? _loadingTF;

    public override void OnNotification(INotification notification)
    {
        switch (notification.Name)
        {
            case UpdateContent:
                SetLoadingContent(notification.Body?.ToString());
                break;
            case UpdateProgress:
                SetProgress(notification.Body);
                break;
            default:
                LogManager.LogError("Invalid notification " + notification.Name);
                break;
        }
    }

    /// <summary>
    /// Does nothing until FindText has bound the text; null becomes an empty text, as when a tip is
    /// missing.
    /// </summary>
    public void SetLoadingContent(string? value) => _loadingTxt?.Value = value ?? "";

    public void SetProgress(object? param)
    {
        // An int 1 becomes 1f, and the text "0.5" is parsed by the rules of the current culture.
        // Null, text that does not parse and other types, long among them, end as null and are
        // logged, which leaves the slider as it was.
        float? progress = param switch
        {
            int whole => whole,
            float single => single,
            double precise => (float)precise,
            string text when float.TryParse(text, out float parsed) => parsed,
            _ => null,
        };

        if (progress is { } value)
        {
            // The float type picks the other overload; passing param here would call this method
            // again.
            SetProgress(value);
        }
        else
        {
            LogManager.LogError($"invalid param:{param}; param type:{param?.GetType()}.");
        }
    }

    public void SetProgress(float value) => _loadingSlider?.Value = value;

    public void UnloadLoadingAssetBundle(object? param, float passTime) => UnloadLoadingAssetBundle();

    /// <summary>
    /// Reads no field of the panel, so the timer can still call it after the screen is closed.
    /// Outside ASSET_BUNDLE mode it sends nothing.
    /// </summary>
    public void UnloadLoadingAssetBundle()
    {
        if (AppConst.RES_MODE == AppResMode.ASSET_BUNDLE)
        {
            AppFacade.Instance.SendNotification(NotiConst.RESOURCE, $"{Category}/{Group}", "UnloadAssetBundle");
        }
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        RegisterNotification(this, Notifications);
        // Decorate uses _loadingTF and _bgImage without null checks, so it may run only when all
        // four steps have succeeded.
        if (SetOrders() && FindText() && FindSlider() && FindBackground())
        {
            Decorate(Rng.Range(MIN_INDEX, MAX_INDEX + 1));
        }
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        // Lets go of the sprite before its bundle is unloaded below; the image is null when
        // binding stopped early.
        _bgImage?.Sprite = null;
        RemoveNotification(this, Notifications);
        UnloadLoadingAssetBundle();
    }

    private bool SetOrders()
    {
        if (!Require.That(GetComponent<Canvas>(), "canvas is null. _transform:" + Name, out var canvas))
        {
            return false;
        }

        canvas.SortingOrder = PanelOrder;
        if (!Require.That(Transform.Find("Loading"), "_loadingTF is null. _transform:" + Name, out _loadingTF)
            || !Require.That(_loadingTF.GetComponent<Canvas>(), "barCanvas is null. loadingTF:" + _loadingTF.Name, out var barCanvas))
        {
            return false;
        }

        barCanvas.SortingOrder = BarOrder;
        return true;
    }

    private bool FindText()
    {
        bool found = Require.That(_loadingTF!.Find("Txt"), "loadingTxtTF is null. loadingTF:" + _loadingTF.Name, out var textTF)
            && Require.That(textTF.GetComponent<Text>(), "_loadingTxt is null. loadingTxtTF:" + textTF.Name, out _loadingTxt);
        SetLoadingContent("");
        return found;
    }

    private bool FindSlider()
    {
        bool found = Require.That(_loadingTF!.Find("Slider"), "loadingSliderTF is null. loadingTF:" + _loadingTF.Name, out var sliderTF)
            && Require.That(sliderTF.GetComponent<Slider>(), "_loadingSlider is null. loadingSliderTF:" + sliderTF.Name, out _loadingSlider);
        SetProgress(FirstProgress);
        return found;
    }

    private bool FindBackground() => Require.That(Transform.Find("BG"), "bgTF is null. _transform:" + Name, out var bgTF)
        && Require.That(bgTF.GetComponent<Image>(), "_bgImage is null. bgTF:" + bgTF.Name, out _bgImage);

    private void Decorate(int backgroundIndex)
    {
        if (ManagerUtil.ResourceManager is not { } resources)
        {
            return;
        }

        if (!resources.IsInited())
        {
            LogManager.LogAlertDebug("The resource manager is not inited.");
            return;
        }

        if (MetaDataManager.Instance.GetXiaoTieShiCount() is > 0 and var tips)
        {
            SetLoadingContent(MetaDataManager.Instance.GetXiaoTieShiData(Rng.Range(1, tips + 1))?.Prompt);
        }

        if (backgroundIndex != DEFAULT_BG_INDEX)
        {
            string picture = LOADING_BG + backgroundIndex;
            // Txt and Slider are children of this node, so zero scale hides both until
            // ShowBackground sets it back to one.
            _loadingTF!.LocalScale = Vector3.Zero;
            _bgImage!.Sprite = null;
            _bgImage.Enabled = false;
            resources.LoadSprite(Category, Group, picture, (Sprite sprite) => ShowBackground(sprite, picture));
        }
    }

    private void ShowBackground(Sprite? sprite, string picture)
    {
        if (!sprite.IsAlive())
        {
            LogManager.LogError("sprite is null. loadingBGName:" + picture);
            return;
        }

        // The screen may have been closed meanwhile; the bundle is given back all the same.
        if (_bgImage.IsAlive())
        {
            _bgImage.Sprite = sprite;
            _bgImage.Enabled = true;
            _loadingTF!.LocalScale = Vector3.One;
        }

        // The wait counts from the picture's arrival, not from the closing of the screen.
        TimerUtil.Once(ReleaseAfterSeconds, UnloadLoadingAssetBundle);
    }
}
