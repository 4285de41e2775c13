/*
 * Checks how a LuaBehaviour ties UI events of a panel to Lua functions and lets those functions go
 * again. The constructor first defines Lua globals: note(word) makes functions that write their
 * calls into heard, and ShopPanel.Init keeps the handles shop, binding and buy. These must exist
 * before Open, because opening the panel is what runs Init. Each test then binds functions through
 * Lua, produces input, and compares Heard with the calls in the order they came.
 */
using Engine.Interaction;
using Engine.Ui;

namespace Client.Tests.Ui;

public sealed class LuaBehaviourTests : PanelTest, IClassFixture<PanelPackage>
{
    public LuaBehaviourTests(PanelPackage package) : base(package.Files.Data)
    {
        Client.Serve(package.Files.Data);
        // Userdata is written as "*" because its text would differ from run to run. Counting with
        // select("#", ...) includes trailing nils, so a nil that is passed explicitly appears in
        // the record, as in "destroy nil".
        Run("""
            heard = {}
            function note(word)
              return function(...)
                local words = { word }
                for i = 1, select("#", ...) do
                  local value = select(i, ...)
                  words[#words + 1] = type(value) == "userdata" and "*" or tostring(value)
                end
                heard[#heard + 1] = table.concat(words, " ")
              end
            end
            ShopPanel = { OnDestroy = note "destroy", LoopScrollItemInit = note "cell", LoopScrollItemDespawn = note "gone" }
            function ShopPanel.Init(node)
              shop, binding, buy = node, node:GetComponent(LuaBehaviour), node:FindChild("Buy")
            end
            """);
        Open("Shop", isForLua: true);
    }

    private static object? Heard => Run("return table.concat(heard, '; ')");

    /// <summary>
    /// The expected text shows the order of arguments: a userdata value, then the number given
    /// before the function, then whatever followed it. So "3, note 'second', 'x'" is heard as
    /// "second * 3 x".
    /// </summary>
    [Theory]
    [InlineData("note 'second'", "second *")]
    [InlineData("3, note 'second'", "second * 3")]
    [InlineData("3, note 'second', 'x'", "second * 3 x")]
    [InlineData("note 'second', 4", "second * 4")]
    [InlineData("note 'second', 'x', false", "second * x false")]
    public void A_second_click_function_replaces_the_first_and_follows_one_sound(string arguments, string expected)
    {
        // Both bindings go to the same button; if the first one survived, Heard would hold an
        // entry for "first" as well.
        Run($"binding:AddClick(buy.Transform, note 'first') binding:AddClick(buy.Transform, {arguments})");
        Click("ShopPanel/Buy");

        Assert.Equal(expected, Heard);
        // Assert.Single demands exactly one match, so two AddClick calls followed by one click may
        // send only one sound.
        Assert.Equal(["UI_ButtonClick", 0.5f], (object[])Assert.Single(Client.Notifications, sent => sent.Type == "PlayUISound").Body!);
        Assert.Empty(Client.Host.Problems);
    }

    [Fact]
    public void Each_kind_of_event_reaches_its_function_until_it_is_removed()
    {
        // The trailing 1 and 2 are extra arguments that come back behind the event's own data, as
        // in "edit * tea 2".
        Run("""
            name, amount = shop:FindChild("Name"), shop:FindChild("Amount").Transform
            binding:AddPointerDown(buy, note "down")
            binding:AddDrag(buy, note "drag", 1)
            binding:AddPointerUp(buy, note "up")
            binding:AddInputEditEndEvent(name, note "edit", 2)
            binding:AddSliderEvent(amount, note "slide")
            """);
        Operate(0.5f);
        Run("""
            binding:RemovePointerDown(buy) binding:RemoveDrag(buy) binding:RemovePointerUp(buy)
            binding:RemoveInputEditEndEvent(name) binding:RemoveSliderEvent(amount)
            """);
        // The same input is repeated after the removal with another slider value, so a binding
        // that was still alive would add to Heard.
        Operate(1);

        Assert.Equal("down * *; drag * * 1; up * *; edit * tea 2; slide * 0.5", Heard);
        Assert.Empty(Client.Host.Problems);
    }

    [Theory]
    [InlineData("AddClick(nil, print)", "tf is null. ShopPanel")]
    [InlineData("AddClick(shop.Transform, print)", "button is null. ShopPanel")]
    [InlineData("AddDrag(buy, nil)", "luafunc is null. Buy")]
    [InlineData("AddInputEditEndEvent(buy, print)", "input is null. Buy")]
    [InlineData("AddSliderEvent(buy.Transform, print)", "slider is null. objName:Buy")]
    public void A_binding_that_cannot_be_made_says_why(string call, string error)
    {
        Run("binding:" + call);

        Faults.AssertSingle(error);
    }

    [Fact]
    public void A_list_reports_index_then_id_and_the_end_releases_every_function_and_the_bundle()
    {
        // The table has weak keys, so it does not keep the functions alive itself. After a full
        // collection it is empty only if nothing else refers to them, including those displaced by
        // the later rounds on the same button.
        Run("""
            held = setmetatable({}, { __mode = "k" })
            for i = 1, 20 do
              local click, drag = note "click", note "drag"
              held[click], held[drag] = true, true
              binding:AddClick(buy.Transform, click)
              binding:AddDrag(buy, drag)
            end
            """);
        Part<ListView>("ShopPanel/Goods").Count = 1;
        Part<ListView>("ShopPanel/Goods").Count = 0;
        Panels.ClosePanel("Shop");
        Client.Host.Step();

        Assert.Equal("cell 0 2 nil; gone 0 2 nil; destroy nil", Heard);
        Assert.Equal(true, Run("collectgarbage() return next(held) == nil"));
        Assert.Contains(new("Resource", "shop.upk", "UnloadAssetBundle"), Client.Notifications);
        Assert.DoesNotContain("ui/shop.upk", Resources.Bundles.Loaded.Keys);
    }

    private static object? Run(string code) => LuaManager.State!.DoString(code);

    /// <summary>
    /// The order of these steps is the order expected in Heard. The press falls on the middle of
    /// the screen, so Buy has to lie there; moving by 20 while the button is held makes the drag,
    /// and Enter ends the edit.
    /// </summary>
    private void Operate(float amount)
    {
        InputFeed.MovePointer(Screen.Size / 2);
        InputFeed.SetButton(true);
        InputFeed.MovePointer(Screen.Size / 2 + new Vector2(20));
        InputFeed.SetButton(false);
        Click("ShopPanel/Name");
        InputFeed.Type("tea");
        InputFeed.Strike(Key.Enter);
        Client.Host.Run(0.2f);
        Part<Slider>("ShopPanel/Amount").Value = amount;
    }
}
