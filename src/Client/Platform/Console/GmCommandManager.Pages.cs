/*
 * Draws the GM console anew on each GUI pass while it is open, and keeps the chosen tabs and typed
 * texts in fields between passes. The chosen tab decides which page is drawn. Buttons on the pages
 * turn the fields into command texts for sendGmChat, and the search box fills searchItemList
 * through searchItem, whose rows are then offered as buttons.
 */
using Engine.Tools;
using ImGuiNET;

namespace LuaLayer;

// The console's pages, in immediate mode. A row is a fifteenth of the screen.
public sealed partial class GmCommandManager
{
    /// <summary>
    /// The position of a caption is cast to CommandMenuState, so both must keep the same order.
    /// ItemTabs and SearchModes are tied to their enums in the same way.
    /// </summary>
    private static readonly string[] Tabs = ["变强", "资源", "物品", "其他", "<color=red>关闭</color>"];
    private static readonly string[] ItemTabs = ["添加物品", "我要变强"];
    private static readonly string[] SearchModes = ["物品ID", "物品名称"];
    private static readonly string[] Directions = ["增加", "减少"];

    // A resource's number is its place here, counted from 1.
    private static readonly string[] ResourceKinds = ["铜币", "元宝", "绑定元宝", "经验值", "战功", "荣誉", "PK值", "贡献度"];
    private static readonly (string Caption, int Amount)[] Amounts =
        [("1万", 10_000), ("10万", 100_000), ("100万", 1_000_000), ("1000万", 10_000_000), ("1亿", 100_000_000)];

    private static readonly string SEPARATOR_LINE = new('-', 91);

    private CommandMenuState _tab;
    private ItemMemuState _itemTab;
    private ItemSearchState _searchMode;
    /// <summary>
    /// Counted from 0 as an index into ResourceKinds; 1 is added only when the command is written.
    /// </summary>
    private int _resource;
    private int _direction;
    private string _levelText = "30";
    private string _amountText = "100";
    private string _itemIdText = "";
    private string _itemCountText = "1";
    private string _searchText = "";

    private static Vector2 Cell => new(Screen.Width / 5f, Screen.Height / 15f);

    protected override void OnImmediateGui()
    {
        if (!OpenGm)
        {
            return;
        }

        using var style = Gui.Styled(new TextStyle(Color.White, 36 * Screen.Height / 1080));
        using var area = Gui.Area("GM", new Rect(0, 0, Screen.Width, Screen.Height), box: true);
        _tab = (CommandMenuState)Choose((int)_tab, Tabs);
        switch (_tab)
        {
            case CommandMenuState.STATE_STRONGER:
                DrawStrongerUI();
                break;
            case CommandMenuState.STATE_RESOURCE:
                DrawResourceGUI();
                break;
            case CommandMenuState.STATE_ITEM:
                DrawItemUI();
                break;
            // The tab goes back to the first one, because a remembered close tab would shut the
            // console again as soon as it was opened.
            case CommandMenuState.STATE_CLOSE:
                (OpenGm, _tab) = (false, CommandMenuState.STATE_STRONGER);
                break;
        }
    }

    /// <summary>
    /// As many columns as captions puts them all in one row.
    /// </summary>
    private static int Choose(int chosen, string[] captions) => Gui.SelectionGrid(chosen, captions, captions.Length, Cell.Y);

    /// <summary>
    /// No button is shown as chosen, as these act once and hold no state. Callers take a result of
    /// 0 or more as the index pressed.
    /// </summary>
    private static int Press(string[] captions, int columns) => Gui.ButtonGrid(captions, static _ => false, columns, Cell.Y);

    private static bool ButtonBeside(string caption)
    {
        ImGui.SameLine();
        return Gui.Button(caption, Cell);
    }

    private void DrawStrongerUI()
    {
        ToolFields.Digits("level", ref _levelText, Cell.X);
        // The button comes first in the condition because calling it is also what draws it. A
        // field without a usable number sends nothing.
        if (ButtonBeside($"{_levelText}级") && ToolFields.Number(_levelText) is { } level)
        {
            sendGmChat($"level {level}");
        }

        // The index is turned back into the level on the caption: the third button has index 2 and
        // sends level 30.
        if (Press([.. Enumerable.Range(1, 10).Select(tens => $"{tens * 10}级")], columns: 10) is >= 0 and var pressed)
        {
            sendGmChat($"level {(pressed + 1) * 10}");
        }

        Gui.Label(SEPARATOR_LINE);
    }

    private void DrawResourceGUI()
    {
        _resource = Choose(_resource, ResourceKinds);
        _direction = Choose(_direction, Directions);
        string name = $"<color=yellow>{ResourceKinds[_resource]}</color>";
        var (verb, sign) = _direction == 0 ? ("<color=red>增加</color>", 1) : ("<color=green>减少</color>", -1);
        ToolFields.Digits("amount", ref _amountText, Cell.X);
        // Stays null unless the button is pressed and the field holds a number, and null means
        // that nothing is sent below.
        int? amount = ButtonBeside(verb + name) ? ToolFields.Number(_amountText) : null;
        // A pressed preset replaces the typed amount, so one pass sends at most one command.
        if (Press([.. Amounts.Select(preset => verb + preset.Caption + name)], Amounts.Length) is >= 0 and var pressed)
        {
            amount = Amounts[pressed].Amount;
        }

        if (amount is not null)
        {
            // With the second resource, the decreasing direction and the 100,000 preset, this
            // sends "addres 2 -100000".
            sendGmChat(FormattableString.Invariant($"addres {_resource + 1} {sign * amount}"));
        }

        Gui.Label(SEPARATOR_LINE);
    }

    private void DrawItemUI()
    {
        _itemTab = (ItemMemuState)Choose((int)_itemTab, ItemTabs);
        if (_itemTab != ItemMemuState.ITEM_ADD)
        {
            return;
        }

        ToolFields.Digits("item", ref _itemIdText, Cell.X);
        ImGui.SameLine();
        ToolFields.Digits("count", ref _itemCountText, Cell.X);
        if (ButtonBeside("添加") && ToolFields.Number(_itemIdText) is { } itemId && ToolFields.Number(_itemCountText) is { } count)
        {
            sendGmChat($"additem {itemId} {count}");
        }

        DrawSearch();
    }

    private void DrawSearch()
    {
        _searchMode = (ItemSearchState)Choose((int)_searchMode, SearchModes);
        // Kept for comparison so that the table is searched only when the text changes, not on
        // each pass. Switching the mode alone leaves the last results standing.
        string before = _searchText;
        if (_searchMode == ItemSearchState.META_ID)
        {
            ToolFields.Digits("search", ref _searchText, Cell.X);
        }
        else
        {
            ToolFields.Text("search", ref _searchText, Cell.X);
        }

        if (_searchText != before)
        {
            searchItem(_searchMode, _searchText);
        }

        ImGui.BeginChild("found");
        // The captions are built in list order, so the pressed index is also the index into
        // searchItemList.
        if (Press([.. searchItemList.Select(row => $"{row.ID} {row.name}")], columns: 2) is >= 0 and var pressed)
        {
            // Only fills in the item field; the add button still has to be pressed.
            _itemIdText = $"{searchItemList[pressed].ID}";
        }

        // ImGui needs this for each BeginChild, whatever that call returned.
        ImGui.EndChild();
    }
}
