/*
 * Decides which boss the BossHealthBar shows and when it is hidden. Notifications ask for a boss,
 * remove it or change its buffs, while OnLateFrame checks in every frame that the shown boss still
 * qualifies or, if there is none, looks at the player's locked target. Both ways end in Show and
 * Hide, which keep _bossHealthBarInfo, _bossID and the bar in step. A null Target in
 * _bossHealthBarInfo means that no boss is shown.
 */
namespace Client.Ui;

/// <summary>Shows the boss that the player has locked on to, until it dies, goes, is far away, or another target is chosen.</summary>
public sealed class BossHealthBarPanel : View
{
    /// <summary>
    /// Squared, to compare without a root: 625 is a distance of 25.
    /// </summary>
    public const float TARGET_RANGE_SQR = 625;

    /// <summary>
    /// Each name here needs its case in OnNotification; one without a case ends in the default
    /// branch and is only logged.
    /// </summary>
    private static readonly string[] Notifications = ["EnableBossHealthBar", "RemoveBossHealthBar", "AddBuff", "DeleteBuff"];

    private BossHealthBar? _bossHealthBar;
    private BossHealthBarInfo _bossHealthBarInfo;

    // The body is pooled: with another id it is another monster.
    private int _bossID;

    public override void OnNotification(INotification notification)
    {
        switch (notification.Name)
        {
            case "EnableBossHealthBar":
                EnableBossHealthBar(notification.Body);
                break;
            case "RemoveBossHealthBar":
                RemoveBossHealthBar(notification.Body);
                break;
            case "AddBuff":
                AddBuff(notification.Body);
                break;
            case "DeleteBuff":
                DeleteBuff(notification.Body);
                break;
            default:
                LogManager.LogAlertDebug("Invalid notification: " + notification.Name, "BossHealthBarPanel.OnNotification");
                break;
        }
    }

    /// <summary>
    /// Null or an entity that is no boss hides the bar. A body that is no node, or a node without
    /// an Entity, leaves it as it is.
    /// </summary>
    public void EnableBossHealthBar(object? data)
    {
        if (data is null)
        {
            Hide();
        }
        else if (Require.That(data as Node, "targetGO is null.", out var targetGO)
            && Require.That(targetGO.GetComponent<Entity>(), "monsterEntity is null. targetGO:" + targetGO.Name, out var target))
        {
            if (EntityUtil.IsBossMonster(target.ObjID))
            {
                Show(target);
            }
            else
            {
                Hide();
            }
        }
    }

    public void RemoveBossHealthBar(object? data)
    {
        // Without a shown boss the notification is ignored before its body is looked at.
        if (_bossHealthBarInfo.Target is null)
        {
            return;
        }

        if (data is not int objID)
        {
            LogManager.LogError("'data' is not 'int'.");
        }
        else if (objID == _bossID)
        {
            Hide();
        }
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        RegisterNotification(this, Notifications);
        _bossHealthBar = Transform.Find("BossHealthBar")?.GetComponent<BossHealthBar>();
        // Switched off directly, because Hide does nothing while no boss is shown.
        _bossHealthBar?.Node.SetActive(false);
    }

    protected override void OnLateFrame()
    {
        // The pattern tests for null alone, so a boss whose entity has been destroyed still gets
        // in here and is hidden by the check below. IsAlive stands first there, so that the other
        // members are read only from a living entity.
        if (_bossHealthBarInfo.Target is { } boss)
        {
            if (!(boss.IsAlive() && boss.ObjID == _bossID && boss.EntityBasicInfo is { IsDead: false } && IsNear(boss)))
            {
                Hide();
            }
        }
        else if (ProxyUtil.MasterProxy?.MasterCtrl?.SkillTrackedTarget is { IsLocked: true, EntityBasicInfo.IsDead: false } locked
            && EntityUtil.IsBossMonster(locked.ObjID) && IsNear(locked))
        {
            // It was locked on to from farther away than the bar reaches.
            Show(locked);
        }
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        RemoveNotification(this, Notifications);
    }

    /// <summary>
    /// False also when the player's own body is missing, which hides a shown boss and keeps a new
    /// one from appearing.
    /// </summary>
    private static bool IsNear(Entity boss) => ProxyUtil.MasterProxy?.MasterGO.Alive() is { } master
        && Vector3.DistanceSquared(master.Transform.Position, boss.Transform.Position) <= TARGET_RANGE_SQR;

    private void AddBuff(object? param)
    {
        if (param is not BuffInfo buff)
        {
            LogManager.LogError("param is not BuffInfo.");
        }
        else if (EntityUtil.IsBossMonster(buff.TargetObjID))
        {
            _bossHealthBar.Alive()?.AddBuff(buff.BuffID);
        }
    }

    private void DeleteBuff(object? param)
    {
        // The array holds the buff first and its bearer second, and further elements are ignored:
        // [1203, 88] removes buff 1203 if 88 is a boss.
        if (param is not (int[] and [var buffID, var objID, ..]))
        {
            LogManager.LogError("param is not int[].");
        }
        else if (EntityUtil.IsBossMonster(objID))
        {
            if (!_bossHealthBar.IsAlive())
            {
                LogManager.LogAlertDebug("'_bossHealthBar' is null.", "BossHealthBarPanel.DeleteBuff");
            }

            _bossHealthBar.Alive()?.DeleteBuff(buffID);
        }
    }

    /// <summary>
    /// Without a bar, a monster record or a table row nothing changes, and a boss already shown
    /// stays.
    /// </summary>
    private void Show(Entity boss)
    {
        if (_bossHealthBar.Alive() is not { } bar
            || ProxyUtil.MonsterProxy?.GetMonsterBasicInfo(boss.ObjID, true) is not { } basic
            || MetaDataManager.Instance.GetMonsterMetaData(basic.MetaID) is not { } row)
        {
            return;
        }

        bar.Node.SetActive(true);
        // A repeated call for the same boss must not assign the data again, since that would put
        // the bar back to a full top layer and stop its drain.
        if (_bossHealthBarInfo.Target != boss || _bossID != boss.ObjID)
        {
            _bossID = boss.ObjID;
            // The higher level wins: 50 in the table and 55 in the record show 55. The info is a
            // struct, so the bar gets its own copy, which Hide does not touch.
            bar.BossHealthBarInfoData = _bossHealthBarInfo = new(boss, row.name, null, Math.Max(row.level, basic.Level), row.healthNum);
        }
    }

    private void Hide()
    {
        // Makes repeated calls harmless: the buffs are cleared and the bar switched off once for
        // each boss shown.
        if (_bossHealthBarInfo.Target is not null)
        {
            _bossHealthBarInfo.Target = null;
            _bossHealthBar.Alive()?.ClearBuff();
            _bossHealthBar.Alive()?.Node.SetActive(false);
        }
    }
}
