/*
 * Turns a click on the big map into a walk. Start finds the target, from the script's text or from
 * a ray under the pointer, moves it onto the NavMesh and asks for a path. Only when a path exists
 * does it lay the dots, hand the target to auto-play and send the dots to the scripts. A refusal
 * on the way ends the call with the player's present aims untouched.
 */
using Engine.Interaction;
using Engine.Physics;

namespace Client.World;

/// <summary>A click on the big map: the local player walks there, and the scripts get dots to draw along the way.</summary>
internal static class PathPreview
{
    private const string Tag = "MapThumbnailsCalculatePath";
    private const float DotSpacing = 6;
    /// <summary>
    /// Squared metres, height left out: a target nearer than about 3.2 m gets the same alert as one
    /// without a path.
    /// </summary>
    private const float NearestTargetSquared = 10;
    private const float CornerReachSquared = 40;
    private const float RayLength = 500;

    private static AppFacade Facade => AppFacade.Instance;

    /// <summary>The body is "x|z", or absent for the ground under the pointer.</summary>
    public static void Start(object? body)
    {
        // The order matters: the stun check needs BasicInfo, and TargetOf comes last so that no
        // ray is cast and no text parsed for a player who cannot go.
        if (ProxyUtil.MasterProxy is not { } master || !Require.That(master.BasicInfo, "masterBasicInfo is null.")
            || MasterUtil.RefuseIfStunned(master.BasicInfo) || master.MasterGO.Alive() is not { } character || TargetOf(body) is not { } target)
        {
            return;
        }

        var start = character.Transform.Position;
        // A scripted target comes with height 0, so the search of the NavMesh starts from the
        // player's own height.
        target.Y = start.Y;
        if (!NavMeshUtil.SamplePosition(ref target, entityName: ""))
        {
            LogManager.LogAlert("The targetPos is not on the NavMesh", Tag);
        }
        else if ((target - start).Flat.LengthSquared() < NearestTargetSquared
            || NavMeshUtil.CalculatePath(character, target) is not { Corners.Length: >= 2 } path)
        {
            LogManager.LogAlert("没有找到相关寻路路径", Tag);
        }
        else if (character.GetComponent<MasterControl>() is { } control)
        {
            var dots = Dots(path.Corners);
            TrackTargetPosition(master.Player, control, target);
            Facade.SendNotificationToLua("map_thumbnails_show_path", dots);
        }
    }

    /// <summary>Every second of the points 6 m apart along the path, and the last of them.</summary>
    public static Vector3[] Dots(ReadOnlySpan<Vector3> corners)
    {
        // Needs at least two corners, which Start has checked.
        List<Vector3> dots = [Towards(corners[0], corners[1])];
        for (int next = 1; next < corners.Length;)
        {
            var last = dots[^1];
            dots.Add(Towards(last, corners[next]));
            // The corner counts as reached once the previous dot is within about 6.3 m of it, just
            // over one spacing; the next dot then heads for the following corner.
            next += (corners[next] - last).Flat.LengthSquared() < CornerReachSquared ? 1 : 0;
        }

        // The last one has overshot the goal.
        dots.RemoveAt(dots.Count - 1);
        // On a straight path of 26 m the dots lie at 6, 12, 18, 24 and 30; 30 is removed, and 6,
        // 18 and 24 are returned.
        return [.. dots.Where((_, i) => i % 2 == 0 || i == dots.Count - 1)];

        static Vector3 Towards(Vector3 from, Vector3 to) => from + (to - from).Normalized * DotSpacing;
    }

    private static Vector3? TargetOf(object? body)
    {
        if (body is null)
        {
            return GroundUnderPointer();
        }

        var target = (body as string)?.Split('|') is [var x, var z] ? Fields.Position(x, "0", z) : null;
        if (target is null)
        {
            LogManager.LogError(body is string ? "'targetPosArray.Length' is not 2." : "'param' is not 'string'.");
        }

        return target;
    }

    private static Vector3? GroundUnderPointer()
    {
        if (ManagerUtil.CameraManager?.CaptureMapCamera is not { } camera)
        {
            return null;
        }

        var screenPos = Input.PointerPosition * new Vector2(CameraConst.MAIN_WIDTH / CameraConst.CAPTURE_MAP_WIDTH, 1);
        LogManager.LogDebug($"screenPos {screenPos.ToText()}");
        // Only the ground layer is hit. A miss gives null, and Start then returns without an
        // alert.
        var point = PhysicsWorld.Raycast(camera.ScreenPointToRay(screenPos), RayLength, 1 << Layers.GROUND)?.Point;
        if (point is { } worldPos)
        {
            LogManager.LogDebug($"worldPos {worldPos.ToText()}");
        }

        return point;
    }

    private static void TrackTargetPosition(Player? player, MasterControl control, Vector3 target)
    {
        if (player is null || ProxyUtil.AIProxy is not { } autoPlay)
        {
            return;
        }

        // Auto-play that already heads for a bare position needs only a new destination; a live
        // target object means that it is after something else.
        if (autoPlay is { MasterAIState: PlayerAIState.AUTO, MasterAIType: MasterAIType.TRACK_TARGET } && !player.TrackTargetGO.IsAlive())
        {
            player.TrackPosition = target;
            control.ChangeMoveDestination(target);
        }
        else
        {
            MasterCommand.DropOtherAims(autoPlay, player);
            // Set before the notification, so that whoever handles it finds the new position.
            player.TrackPosition = target;
            Facade.SendNotification(NotiConst.AI, MasterAIType.TRACK_TARGET, "StartMasterAI");
        }

        Facade.SendNotificationToLua("StopGather");
        Facade.SendNotificationToLua("ShowAutoFindingPathEffect", true);
    }
}
