namespace Client.Ai;

/// <summary>Where one leaves the present map for another.</summary>
internal static class Routes
{
    // How exactly a hero halts.
    private const float Tolerance = 0.3f;

    /// <summary>The wave's first transfer point that leads to that copy.</summary>
    public static Vector3? TransferPointTo(Wave wave, int copyMetaID)
    {
        for (int i = 0; i < wave.GetTransferPointNum(); i++)
        {
            if (wave.GetTransferPoint(i) is var point && point.mapOrWaveID == copyMetaID)
            {
                return point.position.ToVector3();
            }
        }

        return null;
    }

    /// <summary>Whoever is there is about to leave.</summary>
    public static bool IsWayOut(Vector3 point) =>
        ProxyUtil.MapProxy?.Wave?.transferpoints?.Any(way => (way.position.ToVector3() - point).Flat.Length() < way.radius + Tolerance) == true;

    /// <summary>The transfer point to the next copy of the escort's route; null, with an error, when there is none.</summary>
    public static Vector3? NextEscortExit(EscortProxy escort, EscortDestination goal, MapProxy map)
    {
        int index = escort.GetCopyIndex(map.CopyMetaID);
        if (index < 0 || index > escort.GetCopyCount() - 2)
        {
            LogManager.LogError($"invalid curCopyIndex:{index}");
            return null;
        }

        int next = escort.GetCopyMetaID(index + 1);
        var exit = map.Wave is { } wave ? TransferPointTo(wave, next) : null;
        if (exit is not null && exit != Vector3.Zero)
        {
            return exit;
        }

        LogManager.LogError(map.Wave is null
            ? $"wave is null. copyMetaID:{goal.CopyMetaID}"
            : $"No transfer point leads on along the escort's route. dstCopyMetaID:{goal.CopyMetaID}; nextCopyMetaID:{next}.");
        return null;
    }

    public static Vector3 PointOf(EscortDestination goal) => new(goal.PosX, 0, goal.PosZ);
}
