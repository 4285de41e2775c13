namespace Engine.Ui;

/// <summary>
/// Fills its parent and lets everything below be laid out in points, a coarser measure than the canvas' units:
/// 1280 × 720 of them on a canvas of 1920 × 1080.
/// </summary>
public sealed class Points : Component
{
    public float UnitsPerPoint
    {
        get;
        set
        {
            field = value;
            if (IsCreated)
            {
                Apply();
            }
        }
    } = 1.5f;

    protected override void OnCreate() => Apply();

    private void Apply()
    {
        var rect = UiRect.Of(Node);
        rect.Anchor = Alignment.Fill;
        rect.AnchorMin = new(0.5f - 0.5f / UnitsPerPoint);
        rect.AnchorMax = new(0.5f + 0.5f / UnitsPerPoint);
        Transform.LocalScale = new(UnitsPerPoint);
    }
}
