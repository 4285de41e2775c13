/*
 * Holds one marriage record for the local player, replaced whole by each sync message and emptied
 * by OnClear. An ID of 0 stands for unmarried, which is also what the struct's default gives, so
 * IsMarriage needs no separate flag.
 */
using message;
using Message;

namespace Client.Players;

/// <summary>The local player's marriage, as the server last told it.</summary>
public sealed class MarriageProxy() : BaseProxy(NAME)
{
    public new const string NAME = "MarriageProxy";

    private Marriage _marriage;

    public bool IsMarriage() => _marriage.ID != 0;

    public override void HandleMessage(int msgCode, object? msgData)
    {
        if (msgCode == MessageCode.S2C_SyncMarrage)
        {
            OnSyncMarriage(msgData as S2C_SyncMarrage);
        }
        else
        {
            LogManager.LogError("Invalid msgCode: " + msgCode);
        }
    }

    public override void OnClear() => _marriage = default;

    protected override void InitMsgCodeToProtoMap() => RegisterProto(MessageCode.S2C_SyncMarrage, typeof(S2C_SyncMarrage));

    private void OnSyncMarriage(S2C_SyncMarrage? record)
    {
        // A missing or wrongly typed message ends up here as null, and the earlier record is kept.
        if (record is null)
        {
            LogManager.LogError("OnSyncMarriage exception. msgData is nil.");
            return;
        }

        // Nothing is merged with the old record, so a sync with marriageId 0 ends the marriage.
        _marriage = new((long)record.marriageId, (long)record.spouseGuid, record.spouseName, record.spouseCharacterType, record.marriageOrder, (long)record.marriageTime);
        Trace($"<color=#99FFFF>Receive a msg</color>: <color=#7FFF00>S2C_SyncMarrage</color>. marriageId:{_marriage.ID}; spouseGuid:{_marriage.SpouseGuid}; spouseName:{_marriage.SpouseName}; spouseCharacterType:{_marriage.SpouseJob}; marriageOrder:{_marriage.Order}; marriageTime:{_marriage.Time}.");
    }

    /// <summary>
    /// SpouseName can be null because the default value leaves it so.
    /// </summary>
    private readonly record struct Marriage(long ID, long SpouseGuid, string? SpouseName, int SpouseJob, int Order, long Time);
}
