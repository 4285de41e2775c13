namespace Client.Players;

/// <summary>The commonest requests to <see cref="AvatarCommand"/>, as the notifications that they are. Item 0 takes the thing off.</summary>
public static class AvatarRequests
{
    /// <param name="isNormal">True for a player in the world, false for a statue or a model on the stage or an image.</param>
    public static void SetWeapon(Node? model, int job, int objID, int itemID, bool isNormal = true) => Send("SetWeapon", model, job, objID, itemID, isNormal);

    public static void SetClothes(Node? model, int job, int objID, int itemID, bool isNormal = true) => Send("SetClothes", model, job, objID, itemID, isNormal);

    public static void SetWing(Node? model, int objID, int itemID) => Send("SetWing", model, objID, itemID);

    public static void SetDragon(Node? model, int objID, int itemID) => Send("SetDragon", model, objID, itemID);

    private static void Send(string type, params object?[] body) => AppFacade.Instance.SendNotification(NotiConst.AVATAR, body, type);
}
