namespace Client.Presentation;

/// <summary>The pool that all effects come from.</summary>
internal static class EffectPool
{
    public const string Name = "Fx";

    public static void GiveBack(Node effect) =>
        AppFacade.Instance.SendNotification(NotiConst.OBJECT_POOL, new DespawnParam(effect, Name, ReturnToPool: true, Delay: 0), "Despawn");
}
