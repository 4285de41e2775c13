/*
 * Attaches a loaded shadow template to this node, sizes it by the radius and lets it grow in from
 * nothing. The other methods work on the shadowObj that LoadShadowResourceDone sets, and do
 * nothing while there is none.
 */
using Engine.Content;
using Engine.Tweening;

namespace Client.Presentation;

/// <summary>A round shadow under a figure that is shown on an interface image.</summary>
public sealed class AutoShadowOnRenderTexture : Component
{
    public const string shadowAssetPath = "Prefabs/Effects/FX_CharShadowOnRenderTexture";

    private const float FadeInSeconds = 0.5f;

    public float shadowRadius = 0.5f;
    public float shadowScaleFactor = 1.4f;

    [Transient]
    public Node? shadowObj;

    public void LoadShadowResourceDone(Asset? obj, string? name, object?[]? args)
    {
        if (obj is Template template)
        {
            shadowObj = template.Instantiate();
            shadowObj.Transform.SetParent(Transform);
            // The scale is the diameter times the factor: 0.5 * 2 * 1.4 = 1.4 with the defaults.
            shadowObj.Transform.SetLocalPose(Vector3.Zero, Quaternion.Identity, Vector3.One * shadowRadius * 2 * shadowScaleFactor);
            ShadowFadeIn(FadeInSeconds);
        }
    }

    public void ShadowFadeIn(float time)
    {
        // The full scale is captured before it is set to zero, as it is the tween's goal.
        if (shadowObj.Alive()?.Transform is { LocalScale: var full } shadow)
        {
            shadow.LocalScale = Vector3.Zero;
            shadow.TweenLocalScale(full, time);
        }
    }

    public void SetOpenShadow() => shadowObj.Alive()?.SetActive(true);

    public void SetCloseShadow() => shadowObj.Alive()?.SetActive(false);
}
