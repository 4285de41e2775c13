using Engine.Rendering;

namespace LuaLayer;

/// <summary>For scripts: 3D models on interface images, drawn to render textures, and a few animations and measures.</summary>
[Exported]
public static partial class UIViewUtil
{
    public const string UI_MODEL_CONTAINER = "UIModelContainer";
    public const string UI_MODEL_CAMERA = "UIModelCamera";
    public const string UI_MODEL_LIGHT = "UIModelLight";

    private static ModelStudio Studio => Services.Get<ModelStudio>();

    /// <summary>The scene's light for the models.</summary>
    public static Light? UIModelLight => Studio.Light;

    /// <summary>
    /// The texture reaches the scripts as "SetRawImageTexture". An image keeps the model that it has:
    /// for another one, hide it first.
    /// </summary>
    public static void ShowModelOnUI(string modelName, int entityType, string imageID, float imageX, float imageY, Vector3 rotation, Vector3 offsetPostion)
    {
        LogManager.LogDebug($"Start do showModelOnUI, modelName:{modelName}");
        if (ModelSource.Parse(modelName, (EntityType)entityType) is { } source)
        {
            Studio.Show(source, new ModelShot(imageID, (int)imageX, (int)imageY, Quaternion.Euler(rotation), offsetPostion));
        }
    }

    public static void HideUIModel(string rawImageID) => Studio.Hide(rawImageID);

    public static void RotateUIModel(string rawImageID, float rotateValue) => GetUIModelByName(rawImageID)?.Transform.Rotate(Vector3.Up * rotateValue);

    public static Node? GetUIModelByName(string imageID) => Studio.ModelOf(imageID);

    /// <summary>At the end of a scene, which takes the models with it.</summary>
    public static void ClearUIModelDict() => Studio.ForgetModels();
}
