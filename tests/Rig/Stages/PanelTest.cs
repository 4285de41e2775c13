/*
 * Gives panel tests a built package and a client that opens panels from it. PanelPackage writes
 * and builds the templates once, and a test class hands its folder to PanelTest, whose constructor
 * points the data folder there, puts up the root canvas and registers the managers. Tests then
 * call Open, which waits for the panel, and reach into it with Part and Click by paths from the
 * root canvas.
 */
using Client.Resources;
using Client.Ui;
using ContentBuilder;
using Engine.Content;
using Engine.Interaction;
using Engine.Platform;
using Engine.Ui;

namespace Fixtures;

/// <summary>A package with a few panels, built once for a class of tests.</summary>
public sealed class PanelPackage : IDisposable
{
    private const string Plain = "UiRect: { anchor: Fill }";

    /// <summary>
    /// Files is already set here, as property initializers run before the constructor's body. A
    /// faulty template fails the whole class of tests at this point.
    /// </summary>
    public PanelPackage() => Files.Build().ThrowIfFaulty();

    /// <summary>
    /// Each path follows the naming that Open relies on: the group "Shop" has its template at
    /// bundles/UI/Shop/ShopPanel.template. A new panel must keep to it.
    /// </summary>
    public FixturePackage Files { get; } = new(
        ("bundles/UI/Bag/BagPanel.template", Plain),
        ("bundles/UI/Mail/MailPanel.template", Plain),
        ("bundles/UI/Wait/WaitPanel.template", Plain),
        ("bundles/UI/Damage/DamagePanel.template", Plain),
        ("bundles/UI/EntityHealthBar/EntityHealthBarPanel.template", Plain),
        ("bundles/UI/SkillEffect/SkillEffectPanel.template", Plain),
        ("bundles/UI/Flat/FlatPanel.template", "layer: 5"),
        ("bundles/UI/Notch/NotchPanel.template", Plain + "\nCanvasAdpator:"),
        ("bundles/UI/Shop/ShopPanel.template", """
            layer: 5
            UiRect: { anchor: Fill }
            children:
              Buy: { UiRect: {}, Image: {}, Button: {} }
              Name: { UiRect: { offset: [300, 0] }, Image: {}, InputField: {}, children: { Label: { Text: {} } } }
              Amount: { UiRect: { offset: [-300, 0] }, Slider: {} }
              Goods:
                UiRect: { offset: [0, 300] }
                ListView: { id: 2 }
                children: { Content: { children: { Cell: { UiRect: {} } } } }
            """));

    public void Dispose() => Files.Dispose();
}

/// <summary>A client with the real root canvas, the panel manager, a script state, and a resource manager on a package.</summary>
public abstract class PanelTest : ClientTest
{
    protected PanelTest(string package)
    {
        Folders.Data = package;
        Root = new ContentFolder(Repository.Content).Load<Template>("shared/widgets/RootCanvas.template").Instantiate();
        Root.Name = "[RootCanvas]";
        Client.WithTimers().With(
            typeof(LuaManager), typeof(PanelManager), typeof(ResourceManager), typeof(ResourceCommand),
            typeof(PanelCommand), typeof(LoadingCommand), typeof(PromptCommand), typeof(DefaultViewCommand));
        LogManager.IsDebug = true;
    }

    protected static PanelManager Panels => ManagerUtil.PanelManager!;

    protected static ResourceManager Resources => ManagerUtil.ResourceManager!;

    protected Node Root { get; }

    /// <summary>
    /// Takes the full name, such as "ShopPanel", where Open takes only "Shop". The panel must be
    /// open already.
    /// </summary>
    protected static int OrderOf(string panel) => Panels.PanelDict[panel].GetComponent<Canvas>()!.SortingOrder;

    /// <summary>
    /// A wrong path fails right here, but a missing component comes back as null and fails only
    /// where it is used.
    /// </summary>
    protected T Part<T>(string path) where T : class => Root.FindChild(path)!.GetComponent<T>()!;

    protected void Open(string group, bool isForLua = false)
    {
        Panels.CreatePanel(group, group + "Panel", isForLua: isForLua);
        // The panel need not be there when CreatePanel returns, so the host runs until it is, and
        // the test fails if it never comes.
        Assert.True(Client.Host.RunUntil(() => Panels.ContainsPanel(group + "Panel")));
    }

    protected void Click(string path)
    {
        // The click goes in as screen input at the rect's local origin, not as a call to the
        // button. The host then runs on so that the input can take effect before the test looks.
        InputFeed.Click(Part<UiRect>(path).LocalToScreen(Vector2.Zero));
        Client.Host.Run(0.1f);
    }
}
