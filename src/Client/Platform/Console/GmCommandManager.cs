/*
 * Holds the console's state and the actions behind its pages. Setting OpenGm shows or hides the
 * console and, with it, a node under the root canvas that blocks clicks. Commands go out through
 * the TCP proxy as chat messages, and item searches run locally over the loaded item table.
 */
using System.Globalization;
using Engine.Content;
using message;
using Message;
using Net.Message;

namespace LuaLayer;

/// <summary>A console for testers, whose commands travel as chat. The server decides who may give them.</summary>
public sealed partial class GmCommandManager : Manager
{
    /// <summary>Keeps touches from the game's interface while the console is open.</summary>
    public Template? blockClickGO;

    private Node? _blocker;

    public enum CommandMenuState
    {
        STATE_STRONGER,
        STATE_RESOURCE,
        STATE_ITEM,
        STATE_OTHER,
        STATE_CLOSE,
    }

    public enum ItemMemuState
    {
        ITEM_ADD,
        ITEM_BIANQIANG,
    }

    public enum ItemSearchState
    {
        META_ID,
        ITEM_NAME,
    }

    /// <summary>
    /// Each assignment also adds or removes the blocker, so open and close the console through this
    /// property.
    /// </summary>
    [Transient]
    public bool OpenGm
    {
        get;
        set
        {
            field = value;
            BlockClickUI(value);
        }
    }

    /// <summary>What the last search has found, in the table's order.</summary>
    public List<ItemMetaData> searchItemList { get; } = [];

    public Transform? RootCanvas
    {
        get
        {
            // The found canvas is reused until it is destroyed, then looked up again by name. Null
            // is returned, and an error logged, while there is none.
            if ((field = field.Alive() ?? Node.Find(GameManager.ROOT_CANVAS)?.Transform) is null)
            {
                LogManager.LogError("'_parent' is null.");
            }

            field?.Node.KeepOverSceneLoads = true;
            return field;
        }
    }

    /// <summary>
    /// Once found, the proxy is kept; while it is null, each access asks again.
    /// </summary>
    public NetProxy? NetProxy => field ??= ProxyUtil.NetProxy;

    public void OnOpenGm() => OpenGm = true;

    public void OnCloseGm() => OpenGm = false;

    public void BlockClickUI(bool addOrRemove)
    {
        if (!addOrRemove)
        {
            _blocker.Alive()?.Destroy();
            _blocker = null;
        }
        else if (!_blocker.IsAlive() && RootCanvas is { } canvas)
        {
            // Reached only when no blocker is alive, so opening twice does not stack a second one
            // that closing would leave behind.
            _blocker = blockClickGO?.Instantiate(canvas.Node);
        }
    }

    public void sendGmChat(string gmChat) => NetProxy?.SendMessage(new NetMessage(MessageCode.C2S_GmChat, new C2S_GmChat { chatText = $"@kvb {gmChat}" }));

    public void searchItem(ItemSearchState searchState, string searchText)
    {
        searchItemList.Clear();
        // Matches any part of the text, so the id search "12" finds 12, 112 and 1205, and an empty
        // search finds all rows. Without a table the list stays empty.
        searchItemList.AddRange(MetaDataManager.Instance.ItemMetaDict?.Values.Where(row => SearchedText(row).Contains(searchText)) ?? []);

        string SearchedText(ItemMetaData row) => searchState == ItemSearchState.META_ID ? row.ID.ToString(CultureInfo.InvariantCulture) : row.name ?? "";
    }
}
