/*
 * Draws a boss's health one layer at a time and keeps its row of buff icons. Assigning
 * BossHealthBarInfoData cuts the health into HealthLayers and draws the top one. From then on
 * OnLateFrame passes the live health to SetValue, which moves the top image and restarts _drain;
 * OnFrame advances _drain and hands each step to UpdateHpBar. Two positions are kept apart:
 * _currentIndex and _currentValue hold the real health, _barIndex and _nowValue the drained one
 * that is catching up. The sprites loaded in OnStart are indexed by layer.
 */
using Engine.Rendering;
using Engine.Tweening;
using Engine.Ui;

namespace Client.Ui;

/// <summary>A boss's health in coloured layers. The top image jumps to the new value; the light and the bottom one drain after it.</summary>
public sealed class BossHealthBar : Component
{
    public const int BAR_SPRITE_COUNT = 10;
    public const int BUFF_SPACE = BuffIcons.Space;
    public const string BAR_NAME = "menu_bossxuetiao_";

    private const string Atlas = "MainCoursesAtlas";
    private const float FlashSeconds = 0.1f;
    private const float DrainSeconds = 0.3f;

    // The drain begins anew in every frame, so it would only ever approach its end.
    private const float CloseEnough = 0.01f;

    private static readonly BuffIcons.Complaints BuffComplaints = new(
        NoTemplate: "'buffIconPrefab' is null.",
        NoImage: "buffImage is null. buffGO:",
        NoImageGiven: "'buffImage' is null.",
        NoIconName: _ => "buffMetaData.buffIcon is null.",
        NoSprite: "sprite is null. buffIcon:");

    /// <summary>
    /// Indexed by layer: 0 gives no text, 3 gives "×3", and 10 is the last entry. The drain sets
    /// the text at every step, and this way it builds no new string up to there.
    /// </summary>
    private static readonly string[] CountTexts = ["", .. Enumerable.Range(1, BAR_SPRITE_COUNT).Select(count => "×" + count)];

    private readonly BuffIcons _buffs = new(BuffComplaints);
    private readonly List<Sprite> _healthBarSprites = [];
    private Text _nameText = null!;
    private Text _levelText = null!;
    private Text _healthCountText = null!;
    private Image _healthBarTop = null!;
    private Image _healthBarLight = null!;
    private Image _healthBarBottom = null!;
    private Image _healthBarNext = null!;
    private HealthLayers _layers = new(0, 1);
    private float _nowValue;
    /// <summary>
    /// Lies above any sprite index, so UpdateTopHpBar draws nothing until SetIndex has chosen a
    /// layer.
    /// </summary>
    private int _barIndex = int.MaxValue;
    private int _currentIndex;
    private float _currentValue;

    // One tween that restarts: of several on one value only the newest would show, and each would be garbage.
    private (float From, float To, float Seconds)? _drain;

    [Transient]
    public BossHealthBarInfo BossHealthBarInfoData
    {
        get;
        set
        {
            field = value;
            (_nameText.Value, _levelText.Value) = (value.Name ?? "", value.Level.ToString());
            // A target that is gone or lacks either record changes only the name and level; the
            // layers stay as they were.
            if (value.Target.Alive() is { EntityBasicInfo: { } basic, EntityAttributeInfo: { } attributes })
            {
                _layers = new(attributes.GetAttributeFinalValueByType(AttributeType.MAX_HP), value.HealthCount);
                (_nowValue, _drain) = (basic.CurHP, null);
                (_currentIndex, _currentValue) = (_layers.Top, _layers.CapacityOf(_layers.Top));
                // Comes last because it draws the top image from _currentIndex and _currentValue,
                // which here stand for a full top layer.
                SetIndex(_layers.Top);
            }
        }
    }

    /// <summary>
    /// A value for which Find has no layer leaves the last known layer in place. The new drain
    /// starts from wherever the old one has got to: if it stands at 900 on the way from 1000 to
    /// 800, a hit down to 700 drains from 900 to 700.
    /// </summary>
    public void SetValue(float value)
    {
        (_currentIndex, _currentValue) = _layers.Find(value) ?? (_currentIndex, _currentValue);
        UpdateTopHpBar();
        _healthBarLight.Color = Color.White;
        _drain = (_nowValue, value, 0);
    }

    public void UpdateHpBar(int index, float value)
    {
        _healthBarBottom.FillAmount = _healthBarLight.FillAmount = _layers.Fill(index, value);

        // At every step, since the sprites arrive after the first record.
        SetIndex(index);
    }

    public void SetIndex(int index)
    {
        _barIndex = index;
        UpdateTopHpBar();
        // The image beneath shows the layer that comes into view next: at index 3 it is sprite 2,
        // at index 0 there is nothing below and it is empty.
        bool hasNext = index > 0 && index <= _healthBarSprites.Count;
        _healthBarNext.FillAmount = hasNext ? 1 : 0;
        if (hasNext)
        {
            _healthBarNext.Sprite = _healthBarSprites[index - 1];
        }

        _healthCountText.Value = index < CountTexts.Length ? CountTexts[index] : "×" + index;
    }

    /// <summary>
    /// While the drain is still in another layer than the real health, the top image is empty. With
    /// the health in layer 2 and the drain in layer 3, only the light and bottom images show; once
    /// the drain enters layer 2 the top appears with its real fill.
    /// </summary>
    public void UpdateTopHpBar()
    {
        if (_barIndex < _healthBarSprites.Count)
        {
            _healthBarTop.FillAmount = _barIndex == _currentIndex ? _layers.Fill(_currentIndex, _currentValue) : 0;
            _healthBarTop.Sprite = _healthBarBottom.Sprite = _healthBarSprites[_barIndex];
        }
    }

    public void AddBuff(int buffID) => _buffs.Add(buffID, Transform.Find("BuffContainer"));

    public void SetBuffSprite(int buffID, Image? buffImage) => _buffs.SetSprite(buffID, buffImage);

    public void DeleteBuff(int buffID)
    {
        if (_buffs.Has(buffID, out bool exists) && exists)
        {
            _buffs.Remove(buffID);
            // Follows the removal, since the places are counted from the icons that are left.
            RefreshBuffPos();
        }
        else
        {
            LogManager.LogAlertDebug($"buffGO is null. buffID:{buffID}");
        }
    }

    public void RefreshBuffPos() => _buffs.LineUp();

    public void ClearBuff() => _buffs.Clear(_ => LogManager.LogAlertDebug("buffTF is null.", "BossHealthBar.ClearBuff"));

    public void Despawn() => ClearBuff();

    /// <summary>
    /// Loads the names ending in 001 to 010, of which 001 serves layer 0. A missing sprite is left
    /// out, so those after it move down one index.
    /// </summary>
    public void InitBossHealthBarSprites()
    {
        _healthBarSprites.Clear();
        for (int i = 1; i <= BAR_SPRITE_COUNT; i++)
        {
            string name = $"{BAR_NAME}{i:000}";
            if (Require.That(AtlasUtil.GetSprite(Atlas, name), $"sprite is null. mainCoursesAtlas:{Atlas}; spriteName:{name}.", out var sprite))
            {
                _healthBarSprites.Add(sprite);
            }
        }

        _healthBarSprites.Sort(new SpriteComparer());
    }

    protected override void OnCreate()
    {
        (_nameText, _levelText, _healthCountText) = (Part<Text>("NameText"), Part<Text>("LevelText"), Part<Text>("HealthCountText"));
        (_healthBarTop, _healthBarLight) = (Part<Image>("HealthTopBar"), Part<Image>("HealthLightBar"));
        (_healthBarBottom, _healthBarNext) = (Part<Image>("HealthBottomBar"), Part<Image>("HealthNextBar"));
    }

    protected override void OnStart() => InitBossHealthBarSprites();

    protected override void OnFrame()
    {
        if (_drain is not var (from, to, seconds))
        {
            return;
        }

        seconds += Time.Delta;
        // The last step is still drawn below from the local values, though the tween is already
        // dropped.
        _drain = seconds < DrainSeconds ? (from, to, seconds) : null;
        _healthBarLight.Alpha = 1 - Ease.OutExponential.At(seconds / FlashSeconds);
        _nowValue = MathF.Abs(to - from) < CloseEnough ? to : Maths.Mix(from, to, Ease.OutExponential.At(seconds / DrainSeconds));
        if (_layers.Find(_nowValue) is var (layer, amount))
        {
            UpdateHpBar(layer, amount);
        }
    }

    protected override void OnLateFrame()
    {
        if (BossHealthBarInfoData.Target.Alive()?.EntityBasicInfo is { } basic)
        {
            // It follows the language.
            _nameText.Value = basic.Name ?? "";
            SetValue(MathF.Max(basic.CurHP, 0));
        }
    }

    private T Part<T>(string name) where T : Component => Transform.Find(name)!.GetComponent<T>()!;

    public sealed class SpriteComparer : IComparer<Sprite>
    {
        /// <summary>
        /// The last two characters as a number: "menu_bossxuetiao_007" gives 7. Other characters
        /// there, or a shorter name, throw.
        /// </summary>
        public static int GetIndex(string name) => int.Parse(name.AsSpan(name.Length - 2));

        public int Compare(Sprite? x, Sprite? y) => GetIndex(x!.Name).CompareTo(GetIndex(y!.Name));
    }
}
