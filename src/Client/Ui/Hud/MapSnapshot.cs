using Engine.Rendering;
using Engine.Ui;

namespace Client.Ui;

/// <summary>
/// Gives the raw image on its node a picture of the map from above. It is drawn once, from where the capture-map camera stands,
/// so it agrees with <see cref="CameraUtil.GetPositionInCaptureMap"/> and with the scene, whatever is changed in either.
/// </summary>
[Exported]
public sealed class MapSnapshot : Component
{
    private const int Pixels = 1024;

    private const int SceneryMask =
        1 << Layers.DEFAULT | 1 << Layers.WATER | 1 << Layers.SCENE | 1 << Layers.GROUND | 1 << Layers.SCENE_NORMAL;

    private RenderTexture? _picture;
    private Node? _photographer;

    public Color Background { get; set; } = Color.Black;

    /// <summary>The side of the square that the picture shows.</summary>
    public float Metres => 2 * (ManagerUtil.CameraManager?.CaptureMapCamera?.OrthographicSize ?? 1);

    protected override void OnStart()
    {
        if (ManagerUtil.CameraManager?.CaptureMapCamera is not { } overhead)
        {
            return;
        }

        GetComponent<RawImage>()!.Texture = _picture = new RenderTexture(Pixels, Pixels);
        _photographer = new Node(nameof(MapSnapshot));
        (_photographer.Transform.Position, _photographer.Transform.Rotation) = (overhead.Transform.Position, overhead.Transform.Rotation);
        _photographer.Add(new Camera
        {
            Orthographic = true,
            OrthographicSize = overhead.OrthographicSize,
            Near = overhead.Near,
            Far = overhead.Far,
            CullingMask = SceneryMask,
            Clear = ClearMode.SolidColor,
            Background = Background,
            Target = _picture,

            // Plain daylight without mist: a map must be readable by night too.
            Mood = new Mood(),
        });
        StartRoutine(Dismiss());
    }

    protected override void OnDestroy()
    {
        _photographer.Alive()?.Destroy();
        _picture?.Destroy();
    }

    private IEnumerator<Wait> Dismiss()
    {
        yield return Wait.EndOfFrame;
        _photographer.Alive()?.Destroy();
    }
}
