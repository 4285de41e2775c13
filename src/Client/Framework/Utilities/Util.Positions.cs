namespace LuaLayer;

public static partial class Util
{
    /// <summary>Where a point of the world lies on the interface, as "x|y|z"; null while a camera is missing.</summary>
    public static string? WorldToScreenPoint(float x, float y, float z)
    {
        if (ManagerUtil.CameraManager?.MainCamera is not { } world || ManagerUtil.PanelManager?.GuiCamera is not { } gui)
        {
            return null;
        }

        return PositionText(gui.ScreenToWorld(world.WorldToScreen(new(x, y, z)) with { Z = 0 }));
    }

    /// <summary>The nearest walkable point, as "x|y|z"; "0|0|0" when there is none.</summary>
    public static string SamplePosition(float x, float y, float z)
    {
        var position = new Vector3(x, y, z);
        return PositionText(NavMeshUtil.SamplePosition(ref position) ? position : Vector3.Zero);
    }

    private static string PositionText(Vector3 position) => $"{position.X.ToText()}|{position.Y.ToText()}|{position.Z.ToText()}";
}
