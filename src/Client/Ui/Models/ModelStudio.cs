/*
 * Draws models to render textures for interface images and hands the textures to the scripts. A
 * Sitting holds what belongs to one image: _main uses the container's camera, the _extras have
 * cameras of their own. Show finds or adds the sitting, then reuses its live model or fetches a
 * template, from which OnModelInitFinish spawns one; ShowRenderTexture sets up camera and texture
 * and delivers the result. Hide undoes this and returns the model to the pool, while ForgetModels
 * only drops the references.
 */
using Engine.Animation;
using Engine.Content;
using Engine.Rendering;

namespace Client.Ui;

/// <summary>How a model is to be pictured: the image, its size in pixels, and the model's pose in front of the camera.</summary>
internal sealed record ModelShot(string ImageID, int Width, int Height, Quaternion Rotation, Vector3 Offset);

/// <summary>
/// The hidden place where models stand to be drawn to textures. The first image uses the container's own camera;
/// each further one gets a slot beside it, with a camera that does not see the neighbours.
/// </summary>
internal sealed class ModelStudio
{
    private const string Pool = "UIModel";
    private const string MainCameraName = "RenderCamera";
    private const float SlotWidth = 20;

    private static readonly Vector3 CameraInSlot = new(0, 0.82f, 8.36f);

    private readonly LatestLoads<Sitting> _loads = new();
    private readonly List<Sitting> _extras = [];
    private Sitting? _main;
    private Node? _container;
    private Light? _light;

    public Light? Light => _light = _light.Alive()
        ?? (Require.Found(Node.Find(UIViewUtil.UI_MODEL_LIGHT), "uiModelLightGO is null.") is { } lamp ? Require.Found(lamp.GetComponent<Light>(), "_UIModelLight is null.") : null);

    private Node? Container => _container = _container.Alive() ?? Require.Found(Node.Find(UIViewUtil.UI_MODEL_CONTAINER), "_UIModelContainerGO is null.");

    private Camera? MainCamera => Container is { } container && Require.Found(container.FindChild(MainCameraName), "renderCameraTF is null.") is { } eye
        ? Require.Found(eye.GetComponent<Camera>(), "_UIRenderCamera is null.")
        : null;

    public Node? ModelOf(string imageID) => Find(imageID)?.Model.Alive();

    /// <summary>
    /// The sittings stay registered, so the next Show for an image already drawn finds no model and
    /// loads one again.
    /// </summary>
    public void ForgetModels()
    {
        _main?.Model = null;
        _extras.ForEach(extra => extra.Model = null);
    }

    public void Show(ModelSource source, ModelShot shot)
    {
        // The camera is tested before Register runs, so without it no sitting is added.
        if (MainCamera is not { } camera || Register(shot.ImageID, source.Name) is not { } sitting)
        {
            return;
        }

        if (sitting == _main)
        {
            camera.Node.SetActive(true);
        }

        _loads.Cancel(sitting);
        if (sitting.Model.Alive() is not { } model)
        {
            source.Fetch(_loads.Begin<Template?>(sitting, template => OnModelInitFinish(template, sitting, shot)));
            return;
        }

        // An extra gets this far with a live model only when another model name was asked for; it
        // keeps the old model but takes the new pose and size. For the main image only the
        // rotation is applied, and the texture it has is delivered again.
        model.Transform.Rotation = shot.Rotation;
        if (sitting == _main)
        {
            model.SetActive(true);
            Deliver(sitting);
        }
        else
        {
            ShowRenderTexture(sitting, model, shot);
        }
    }

    public void Hide(string imageID)
    {
        if (Find(imageID) is not { } sitting)
        {
            return;
        }

        _loads.Cancel(sitting);
        // The camera must stop drawing to the texture before the texture is released.
        sitting.Camera.Alive()?.Target = null;
        RenderTexture.ReleaseTemporary(sitting.Texture);
        if (_extras.Remove(sitting))
        {
            sitting.Camera.Alive()?.Node.Destroy();
        }
        else
        {
            // The next new image becomes the main one, even while extras remain.
            _main = null;
            _container.Alive()?.FindChild(MainCameraName)?.SetActive(false);
        }

        if (sitting.Model.Alive() is { } model)
        {
            // The pool may hand this node out again, so its position is cleared and the avatar's
            // end announced before it goes back.
            model.Transform.LocalPosition = Vector3.Zero;
            AppFacade.Instance.SendNotification(NotiConst.AVATAR, model.InstanceId, "DespawnAvatar");
            ObjectPoolUtil.Despawn(model, Pool, returnToPool: true);
        }
    }

    private static void Deliver(Sitting sitting) => AppFacade.Instance.SendNotificationToLua("SetRawImageTexture", new object?[] { sitting.ImageID, sitting.Texture });

    private Sitting? Find(string imageID) => _main?.ImageID == imageID ? _main : _extras.Find(extra => extra.ImageID == imageID);

    /// <summary>Null when a further image shows this model already, or is about to.</summary>
    private Sitting? Register(string imageID, string modelName)
    {
        var sitting = Find(imageID);
        if (sitting is null && _main is null)
        {
            LogManager.LogDebug("_CurShowModelName is null ");
            sitting = _main = new Sitting(imageID);
        }
        else if (sitting is null)
        {
            LogManager.LogDebug("_CurShowModelName != null, to do add");
            _extras.Add(sitting = new Sitting(imageID));
        }
        else if (sitting != _main)
        {
            LogManager.LogAlertDebug($"_ModelCameraDict already contains imageID:{imageID}");
            // Without a texture the first load counts as still running, and Show then stops before
            // Cancel, so that load goes on. After ForgetModels a drawn image has its texture but
            // no model, so the test fails and the model is loaded again.
            if (sitting.ModelName == modelName && (sitting.Texture is null || sitting.Model.Alive() is not null))
            {
                return null;
            }

            LogManager.LogAlertDebug($"_ModelNameList already contains imageID:{imageID}");
        }

        sitting.ModelName = modelName;
        return sitting;
    }

    private void OnModelInitFinish(Template? template, Sitting sitting, ModelShot shot)
    {
        // The container is checked before spawning, so no model is taken from the pool without a
        // parent to stand under.
        if (template is null || Container is not { } container
            || ObjectPoolUtil.Spawn(template, Vector3.Zero, shot.Rotation, Pool) is not { } model)
        {
            return;
        }

        model.Transform.SetParent(container.Transform, keepWorldPose: false);
        model.Name = $"{sitting.ModelName}_{shot.ImageID}";
        // Components of types not listed are removed, so whatever a model needs in its picture has
        // to be named here.
        model.DestroyComponentsExcept(
            typeof(Transform), typeof(Mover), typeof(EquipmentManager), typeof(AvatarInfo), typeof(Outfit), typeof(ParticleSystemMonitor), typeof(ModelEffectController));
        sitting.Model = model;
        ShowRenderTexture(sitting, model, shot);
    }

    private void ShowRenderTexture(Sitting sitting, Node model, ModelShot shot)
    {
        model.SetActive(true);
        // The cameras from NewCamera draw only this layer, so the child parts must be moved to it
        // as well.
        model.GetComponentsInChildren<Transform>().ForEach(part => part.Node.Layer = Layers.UI_PLAYER);
        sitting.Offset = shot.Offset;
        if ((sitting.Camera = sitting == _main ? MainCamera : sitting.Camera.Alive() ?? NewCamera()) is not { } camera)
        {
            return;
        }

        RenderTexture.ReleaseTemporary(sitting.Texture);
        // A width or height of 0 or less becomes 1, as a texture needs at least one pixel each
        // way.
        camera.Target = sitting.Texture = RenderTexture.GetTemporary(Math.Max(shot.Width, 1), Math.Max(shot.Height, 1), "rt_" + shot.ImageID);
        if (sitting == _main)
        {
            model.Transform.LocalPosition = shot.Offset;
        }
        else
        {
            SeatExtras();
        }

        Deliver(sitting);
    }

    /// <summary>
    /// Leaves the position open; SeatExtras sets it once the sitting holds the camera.
    /// </summary>
    private Camera? NewCamera()
    {
        if (Container is not { } container)
        {
            return null;
        }

        var camera = new Node(UIViewUtil.UI_MODEL_CAMERA, container).AddComponent<Camera>();
        // Turned half round to look back at the model, since CameraInSlot lies at z 8.36 and the
        // model stands near 0.
        camera.Transform.LocalEulerAngles = new Vector3(0, 180, 0);
        (camera.Clear, camera.Background, camera.CullingMask) = (ClearMode.SolidColor, default, 1 << Layers.UI_PLAYER);
        (camera.FieldOfView, camera.Far, camera.Depth) = (26, 50, -1);
        return camera;
    }

    // All of them anew, so that one who has moved up in the list does not share its old slot with a newcomer.
    private void SeatExtras()
    {
        for (int i = 0; i < _extras.Count; i++)
        {
            // The first extra stands at x 20, the second at 40. If the first is hidden, the second
            // stays at 40 until the next extra is drawn; then it moves to 20 and the newcomer
            // takes 40.
            var slot = Vector3.Right * SlotWidth * (i + 1);
            _extras[i].Camera.Alive()?.Transform.LocalPosition = slot + CameraInSlot;
            _extras[i].Model.Alive()?.Transform.LocalPosition = slot + _extras[i].Offset;
        }
    }

    /// <summary>One image, from its first request until it is hidden.</summary>
    private sealed class Sitting(string imageID)
    {
        public string ImageID => imageID;

        public string? ModelName { get; set; }

        public Node? Model { get; set; }

        public Vector3 Offset { get; set; }

        public Camera? Camera { get; set; }

        public RenderTexture? Texture { get; set; }
    }
}
