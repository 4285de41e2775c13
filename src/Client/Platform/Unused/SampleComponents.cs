using Engine.Rendering;
using Engine.Ui;

namespace Client.Platform;

/// <summary>A sample: scrolls the texture of the renderer on its node by a fixed step a frame.</summary>
public sealed class test_uv : Component
{
    public float x1speed;
    public float y1speed;

    private Vector2 _offset;

    protected override void OnFrame()
    {
        _offset += new Vector2(x1speed, y1speed) * Time.FixedStep;
        GetComponent<Renderer>()?.Material.SetTextureOffset("_MainTex", _offset);
    }
}

/// <summary>A sample: fills a recycling list with numbered cells.</summary>
public sealed class TestLoopLayout : Component
{
    public int count = 20;
    public LoopLayout layout = null!;

    protected override void OnStart()
    {
        layout.cellCount = count;
        layout.updateCellEvent = static (index, cell) => cell.Node.FindChild("Text")?.GetComponent<Text>()?.Value = "index:" + index;
        layout.Reload();
    }
}

/// <summary>A sample: a cell that logs which entry it shows when its button is clicked.</summary>
public sealed class TestItem : CellItem
{
    public Button btn = null!;

    protected override void OnStart() => btn.Clicked.Add(() => Log.Information("Click Item Index:" + index));
}
