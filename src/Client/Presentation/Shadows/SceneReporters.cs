using Engine.Rendering;

namespace Client.Presentation;

/// <summary>Tells the shadow manager which way the light on its node falls.</summary>
public sealed class MainLight : Component
{
    protected override void OnStart()
    {
        if (GetComponent<Light>() is null)
        {
            LogManager.LogError("light is null. " + Name);
        }
        else
        {
            ManagerUtil.ShadowManager?.MainLightRotation = Transform.Rotation;
        }
    }
}

/// <summary>Tells the map's model where the ground that receives projected shadows stands.</summary>
public sealed class ShadowMeshTransform : Component
{
    protected override void OnStart() => AppFacade.Instance.SendNotification(NotiConst.MAP, Transform, "AddMeshTransform");
}
