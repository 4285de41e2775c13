/*
 * Fills the text lines, badges and buff row over an entity from _barInfo. Dress chooses the look
 * by entity type, through DressPlayer or DressOther, and Undress empties it again. The update
 * methods change single lines in between, and most also store the value in _barInfo, so that a
 * later Dress shows it again. Translate rereads names and titles, then redraws. _widgets is found
 * in OnCreate; while it is null the methods draw nothing.
 */
using Engine.Ui;

namespace Client.Ui;

// Name, faction, flag, badge and buffs.
public sealed partial class EntityHealthBar
{
    public const int BUFF_SPACE = BuffIcons.Space;
    public const string PK_SPRITE_NAME = "picture_pk_00";
    public const string COUNTRY_SPRITE_NAME = "picture_guozhan_00";

    private const string Red = "#FF0000FF";
    private const string White = "#FFFFFFFF";
    private const string Blue = "#1268F6FF";
    private const string Green = "#05FF32FF";
    private const string Yellow = "#FFF800FF";
    private const string Atlas = "MainCoursesAtlas";
    /// <summary>
    /// Subtracted from the country type to get the sprite's number: 102 gives
    /// "picture_guozhan_002".
    /// </summary>
    private const int CountryBase = 100;

    private static readonly BuffIcons.Complaints BuffComplaints = new(
        NoTemplate: "buffIconPrefab is null.",
        NoImage: "buffImage is null. buffTF:",
        NoImageGiven: "buffImage is null.",
        NoIconName: buffID => "buffData.buffIcon is null or empty. BuffID: " + buffID,
        NoSprite: "sprite is nill. buffIcon: ");

    private readonly BuffIcons _buffs = new(BuffComplaints);
    private OverheadWidgets? _widgets;
    /// <summary>
    /// The buff row's scale as found in OnCreate. IsTerse hides the row with scale zero and needs
    /// this to bring it back.
    /// </summary>
    private Vector3 _buffScale;
    /// <summary>
    /// True for a monster that is neither a gather nor a boss, as DressOther sets it; Heed reads it
    /// to decide whose name to hide.
    /// </summary>
    private bool _isCommonMonsters;

    /// <summary>How far a monster's lines stand above their usual place, in canvas units.</summary>
    internal float Lift
    {
        get;
        set
        {
            // Without widgets the value is not stored either, so the same value assigned later
            // still takes effect.
            if (value != field && _widgets is { } widgets)
            {
                foreach (var line in (ReadOnlySpan<Transform>)[widgets.Health.Transform, widgets.Name.Transform, widgets.BuffContainer])
                {
                    // Moves by the difference, which keeps each line's own place: from 10 to 25
                    // adds 15, and back to 0 takes 25 away.
                    UiRect.Of(line.Node).Position += new Vector2(0, value - field);
                }

                field = value;
            }
        }
    }

    /// <summary>Only the bar of a common monster, or the local player without a title.</summary>
    internal bool IsTerse
    {
        get;
        private set
        {
            // As with Lift, nothing is stored while there are no widgets.
            if (value == field || _widgets is not { } widgets)
            {
                return;
            }

            field = value;
            if (IsHeros)
            {
                Show(widgets.TitleContainer, !value);
                // An empty title text stays hidden even when the rest of the title returns.
                TitleTextContainerVisible = !value && widgets.TitleText.Value.Length > 0;
            }
            else
            {
                Show(widgets.Name.Transform, !value);
                widgets.BuffContainer.LocalScale = value ? Vector3.Zero : _buffScale;
            }
        }
    }

    public bool HealthBarVisible { set => Show(_widgets?.Health.Transform, value); }

    /// <summary>
    /// Reading compares the badge's scale with exactly one, and gives false without widgets.
    /// SetFlagText relies on it to place the flag.
    /// </summary>
    [Transient]
    public bool PKContainerVisible { get => _widgets?.PkContainer.LocalScale == Vector3.One; set => Show(_widgets?.PkContainer, value); }

    public bool TitleTextContainerVisible { set => Show(_widgets?.TitleTextContainer, value); }

    public bool FlagContainerVisible { set => Show(_widgets?.FlagContainer, value); }

    /// <summary>
    /// Null or empty is stored as well and shows as red.
    /// </summary>
    public void UpdateNameColor(string? nameColor) => ShowName(_barInfo.nameColor = nameColor);

    public void UpdateName(string? name)
    {
        _barInfo.targetName = name;
        ShowName(_barInfo.nameColor);
    }

    /// <summary>
    /// For players: the colour comes from the red-name state and from whether this is the local
    /// player, not from nameColor.
    /// </summary>
    public void UpdateName(string? name, int redNameState)
    {
        (_barInfo.targetName, _barInfo.isTargetRedName) = (name, redNameState > 0);
        ShowPlayerName();
    }

    /// <summary>The title makes room for it at its next update.</summary>
    public void SetFactionName(string? factionName) => _widgets?.Faction.Value = (_barInfo.factionName = factionName) ?? "";

    /// <summary>
    /// In a country war the badge shows the country and pkValue is ignored; elsewhere it shows the
    /// level from PkLevelOf, and level 0 hides it. Without a MapProxy it is hidden.
    /// </summary>
    public void SetPkLevelImage(int pkValue, int countryType)
    {
        if (ProxyUtil.MapProxy is not { } map)
        {
            PKContainerVisible = false;
        }
        else if (map.CurCopyType == (int)CopyType.COUNTRY_WAR)
        {
            ShowCountry(countryType);
        }
        else
        {
            int level = PkLevelOf(pkValue);
            PKContainerVisible = level > 0;
            if (level > 0)
            {
                _widgets?.PkImage.Sprite = AtlasUtil.GetSprite(Atlas, PK_SPRITE_NAME + level);
            }
        }
    }

    public void SetFlagText(string? flag)
    {
        FlagContainerVisible = !string.IsNullOrEmpty(flag);
        if (_widgets is not null && !string.IsNullOrEmpty(flag))
        {
            _widgets.Flag.Value = flag;
            // The badge takes 60 units, so the flag moves from -133 to -193 when it shows. This is
            // why SetPkLevelImage has to run first.
            _widgets.FlagContainer.LocalPosition = new(PKContainerVisible ? -193 : -133, 24, 0);
        }
    }

    public void AddBuff(int buffID) => _buffs.Add(buffID, _widgets?.BuffContainer);

    /// <summary>
    /// An unknown buff is logged and nothing else happens. A buff whose icon was destroyed is
    /// logged too, but its entry is still removed and the row closes up.
    /// </summary>
    public void DeleteBuff(int buffID)
    {
        if (!_buffs.Has(buffID, out bool exists))
        {
            LogManager.LogAlertDebug($"DeleteBuff failed. _buffTFDict does not contain the buff. buffID:{buffID}");
            return;
        }

        if (!exists)
        {
            LogManager.LogAlertDebug($"DeleteBuff. buffTF is null. buffID:{buffID}; _transform:{Name}.");
        }

        _buffs.Remove(buffID);
        _buffs.LineUp(lost => LogManager.LogAlertDebug($"RefreshBuffPos exception. buffTF is null. buffID:{lost}"));
    }

    /// <summary>In a fight only the target and bosses have names, so that the hero is found among them.</summary>
    internal void Heed(bool isFighting, int targetID) => IsTerse = isFighting && _objID != targetID && (_isCommonMonsters || IsHeros);

    /// <summary>Reads anew what comes from tables and locales.</summary>
    internal void Translate()
    {
        var tables = MetaDataManager.Instance;
        switch (Target)
        {
            // Returns at once, because these three calls already write to the widgets; the other
            // kinds only change _barInfo and are redrawn by Dress. The faction comes first, as the
            // title makes room for it.
            case Player { EntityBasicInfo: PlayerBasicInfo player }:
                SetFactionName(NamePlates.FactionLine(player));
                UpdateTitle(NamePlates.TitleResource(player.TitleID));
                UpdateTitleText(NamePlates.TitleText(player));
                return;
            case Npc npc when tables.GetNpcMetaData(npc.MetaID) is { } row:
                // Such an NPC bears the name of a player, which the table does not know, so the
                // name it has is kept.
                bool isOfPlayer = row.npcType == (int)NpcType.WORSHIP && ProxyUtil.NpcProxy?.GetSquareDancer(row.functionID) is not null;
                _barInfo.targetName = isOfPlayer ? _barInfo.targetName : row.npcName;
                _barInfo.targetTitleName = row.npcTitle;
                break;
            case Gather gather:
                _barInfo.targetName = tables.GetMonsterMetaData(gather.MetaID)?.name;
                break;
            case Monster when ProxyUtil.MonsterProxy?.GetMonsterBasicInfo(_objID, false) is { } record
                && tables.GetMonsterMetaData(record.MetaID) is { } row:
                _barInfo.targetName = row.Type == (int)MonsterType.ESCORT ? MonsterCommand.CartName(record) : row.name;
                break;
            // Also reached when a table row or monster record is missing; the lines then keep
            // their old texts.
            default:
                return;
        }

        if (_widgets is not null)
        {
            Dress(_widgets);
        }
    }

    protected override void OnCreate()
    {
        _widgets = OverheadWidgets.Find(Transform);
        _buffScale = _widgets?.BuffContainer.LocalScale ?? default;
        // Starts empty, since nothing has been assigned yet and IsTerse takes the text's length as
        // the sign that there is a title.
        _widgets?.TitleText.Value = "";
        _widgets?.QuestStatus.Enabled = false;
    }

    private static string Colored(string? color, string? text) => $"<color={color}>{text}</color>";

    /// <summary>
    /// Bounds are inclusive and the first match wins. With xiaoJian [1, 9], xiaoDao [10, 99] and
    /// fuTou [100], a value of 9 gives 1, 10 gives 2, 150 gives 3 and 0 gives 0. A missing table or
    /// a list that is too short matches nothing.
    /// </summary>
    private static int PkLevelOf(int pkValue) => MetaDataManager.Instance.GetGlobalParamMetaData() switch
    {
        { xiaoJian: [var least, var most, ..] } when pkValue >= least && pkValue <= most => 1,
        { xiaoDao: [var least, var most, ..] } when pkValue >= least && pkValue <= most => 2,
        { fuTou: [var least, ..] } when pkValue >= least => 3,
        _ => 0,
    };

    private void Dress(OverheadWidgets widgets)
    {
        var target = _barInfo.entity.Alive();
        switch (_barInfo.entityType)
        {
            case EntityType.MASTER or EntityType.PLAYER or EntityType.MIRROR_PLAYER:
                DressPlayer(widgets);
                break;
            case EntityType.NPC:
                // An NPC's title is written into the faction line, here without its shadow.
                widgets.Faction.GetComponent<Shadow>()?.Enabled = false;
                DressOther(widgets, Green, Colored(Yellow, _barInfo.targetTitleName), showsHealth: false);
                break;
            // Gathers share the type MONSTER and so must be tested before it. If the entity is
            // gone, the bar is dressed as a monster.
            case EntityType.MONSTER when target is not null && EntityUtil.IsGather(target.Node):
                DressOther(widgets, Green, "", showsHealth: false);
                break;
            case EntityType.MONSTER:
                // A boss gets no health here; BossHealthBar draws it.
                DressOther(widgets, _barInfo.nameColor, "", showsHealth: !EntityUtil.IsBossMonster(_objID));
                break;
            default:
                LogManager.LogAlertDebug($"Invalid entity type {_barInfo.entityType}", "EntityHealthBar.SetFollowTarget");
                break;
        }
    }

    /// <summary>
    /// The order matters: the faction is set before the title, which makes room for it, and the
    /// badge before the flag, whose place depends on it.
    /// </summary>
    private void DressPlayer(OverheadWidgets widgets)
    {
        ShowPlayerName();
        // Dressing an NPC turns the shadow off and Undress does not turn it on again.
        widgets.Faction.GetComponent<Shadow>()?.Enabled = true;
        SetFactionName(_barInfo.factionName);
        UpdateTitlePosition();
        UpdateTitle(_barInfo.targetTitleResource);
        UpdateTitleText(_barInfo.targetTitleName);
        SetPkLevelImage(_barInfo.targetPkValue, _barInfo.raceType);
        SetFlagText(_barInfo.targetPkFactionFlag);
        HealthBarVisible = false;
    }

    private void DressOther(OverheadWidgets widgets, string? nameColor, string secondLine, bool showsHealth)
    {
        ShowName(nameColor);
        widgets.Faction.Value = secondLine;
        // Health bar and _isCommonMonsters go together, so a monster that shows its health is also
        // one whose name Heed may hide.
        HealthBarVisible = _isCommonMonsters = showsHealth;
        PKContainerVisible = TitleTextContainerVisible = FlagContainerVisible = false;
    }

    /// <summary>
    /// Gives the buff icons and the title back and restores the visibility that the next Dress
    /// starts from.
    /// </summary>
    private void Undress()
    {
        _buffs.Clear();
        _isCommonMonsters = false;
        ReturnTitle();
        // A quest sprite that is still loading for the former entity no longer matches and is not
        // shown.
        _wantedQuestStatus = 0;
        if (_widgets is not null)
        {
            _widgets.Name.Value = _widgets.TitleText.Value = _widgets.Faction.Value = "";
            _widgets.QuestStatus.Enabled = false;
            HealthBarVisible = PKContainerVisible = true;
            TitleTextContainerVisible = FlagContainerVisible = false;
        }
    }

    /// <summary>
    /// The colour is put around the name as a tag, as in
    /// "&lt;color=#FF0000FF&gt;Wolf&lt;/color&gt;"; without a colour it is red.
    /// </summary>
    private void ShowName(string? color) => _widgets?.Name.Value = Colored(string.IsNullOrEmpty(color) ? Red : color, _barInfo.targetName);

    /// <summary>
    /// Red goes before white, so the local player's name turns red too.
    /// </summary>
    private void ShowPlayerName() => ShowName(_barInfo.isTargetRedName ? Red : _barInfo.entityType == EntityType.MASTER ? White : Blue);

    /// <summary>
    /// Type 0 hides the badge, and so does a sprite that is not found. Without an AtlasProxy the
    /// badge stays as it is.
    /// </summary>
    private void ShowCountry(int countryType)
    {
        if (countryType == 0)
        {
            PKContainerVisible = false;
        }
        else if (ProxyUtil.AtlasProxy is { } atlases)
        {
            var badge = atlases.GetSprite(Atlas, COUNTRY_SPRITE_NAME + (countryType - CountryBase));
            PKContainerVisible = badge is not null;
            _widgets?.PkImage.Sprite = badge;
        }
    }
}
