/*
 * Turns notification bodies into calls on the bars they name. A handler checks the body's shape by
 * pattern, looks the bar up in _healthBarDict through BarOf or BarOrAlert, and passes the values
 * on; a message for a character without a bar ends in a log entry. Array bodies may be longer than
 * needed, as extra items are ignored, but one that is too short doesn't match.
 * UpdateNpcStatusImage takes a text instead, which may name several bars.
 */
namespace Client.Ui;

// The notifications that change what one bar shows.
public sealed partial class EntityHealthBarPanel
{
    private const string NameTag = "EntityHealthBarPanel.UpdateRedName";

    public void UpdateHealthBarNameColor(object? param)
    {
        // A body of another shape is dropped without a log here. A colour that is no string still
        // matches and reaches the bar as null.
        if (param is object?[] and [int objID, var color, ..])
        {
            BarOrAlert(objID, "UpdateHealthBarNameColor error. healthBar is null. targetObjID:")?.UpdateNameColor(color as string);
        }
    }

    public void UpdateEscortName(object? param)
    {
        if (param is object?[] and [int objID, var name, ..])
        {
            BarOrAlert(objID, "UpdateEscortName failed. healthBar is null. targetObjID:")?.UpdateName(name as string);
        }
    }

    /// <summary>A boss's buffs are on the boss bar.</summary>
    public void AddBuff(object? param)
    {
        if (param is not BuffInfo buff)
        {
            LogManager.LogError("param is not BuffInfo.");
        }
        else if (!EntityUtil.IsBossMonster(buff.TargetObjID))
        {
            BarOf(buff.TargetObjID, "EntityHealthBarPanel.AddBuff")?.AddBuff(buff.BuffID);
        }
    }

    public void DeleteBuff(object? param)
    {
        // The buff's id comes first here, while the other array bodies start with the character's.
        if (param is not (int[] and [var buffID, var objID, ..]))
        {
            LogManager.LogError("param is not int[].");
        }
        else if (!EntityUtil.IsBossMonster(objID))
        {
            BarOf(objID, "EntityHealthBarPanel.DeleteBuff")?.DeleteBuff(buffID);
        }
    }

    public void UpdateTitle(object? param)
    {
        if (param is not ReleaseTitleVO title)
        {
            LogManager.LogError("param is not ReleaseTitleVO.");
        }
        else if (BarOf(title.TargetID, "EntityHealthBarPanel.UpdateTitle") is { } bar)
        {
            bar.UpdateTitle(title.TitleResource);
            bar.UpdateTitleText(title.TitleText);
            // Works even while the template is still loading, because it moves the containers and
            // not the title's node.
            bar.UpdateTitlePosition();
        }
    }

    public void UpdateName(object? param)
    {
        if (param is object?[] and [int objID, var name, int redNameState, ..])
        {
            BarOf(objID, NameTag)?.UpdateName(name as string, redNameState);
        }
        else
        {
            AlertWrongBody();
        }
    }

    /// <summary>In a war of countries the bars keep their country's badge.</summary>
    public void UpdatePkLevelImage(object? param)
    {
        if (param is not (int[] and [var objID, var pkValue, ..]))
        {
            AlertWrongBody();
        }
        else if (ProxyUtil.MapProxy is { CurCopyType: not (int)CopyType.COUNTRY_WAR })
        {
            // Without a MapProxy the pattern above fails as well, and the badge stays as it is.
            BarOf(objID, NameTag)?.SetPkLevelImage(pkValue, 0);
        }
    }

    public void UpdatePkFactionFlag(object? param)
    {
        if (param is object?[] and [int objID, var flag, ..])
        {
            BarOf(objID, NameTag)?.SetFlagText(flag as string);
        }
        else
        {
            AlertWrongBody();
        }
    }

    public void UpdatePlayerFactionName(object? param)
    {
        if (param is object?[] and [int objID, var faction, int officer, ..])
        {
            var bar = BarOf(objID, NameTag);
            string? line = NamePlates.FactionLine(faction as string, officer);
            // Comes before UpdateTitlePosition, which picks its height by whether the bar has a
            // faction name.
            bar?.SetFactionName(line);
            if (!string.IsNullOrEmpty(line))
            {
                // The title makes room at once, or the line would lie on top of it. Without a line it stays up until its next update.
                bar?.UpdateTitlePosition();
            }
        }
        else
        {
            AlertWrongBody();
        }
    }

    /// <summary>The body is "id|status|id|status…".</summary>
    public void UpdateNpcStatusImage(object? param)
    {
        if (param is not string { Length: > 0 } text)
        {
            LogManager.LogError("str is null or empty.");
            return;
        }

        // A part that is no number becomes 0 instead of being left out, so the pairs stay in step:
        // "12|3|15|x" gives 12 the status 3 and 15 the status 0.
        int[] numbers = Array.ConvertAll(text.Split('|'), part => int.TryParse(part, out int number) ? number : 0);
        // Checked before any bar is touched, so an odd body changes nothing. "12|3|" is odd: its
        // empty last part counts too.
        if (numbers.Length % 2 != 0)
        {
            LogManager.LogError($"{text} 'arguments.Length' {numbers.Length}");
            return;
        }

        for (int i = 0; i < numbers.Length; i += 2)
        {
            BarOf(numbers[i], "EntityHealthBarPanel.UpdateNpcStatusImage")?.SetNpcStatusImage(numbers[i + 1]);
        }
    }

    private static void AlertWrongBody() => LogManager.LogAlertDebug("args is not  ReleaseTitleVO", "EntityHealthBarPanel.UpdateTitle");

    /// <summary>
    /// Null for an unknown id and for a bar that is no longer alive, so callers must expect it.
    /// </summary>
    private EntityHealthBar? BarOf(int objID, string tag)
    {
        var bar = _healthBarDict.GetValueOrDefault(objID).Alive();
        if (bar is null)
        {
            LogManager.LogAlertDebug($"Target({objID}) does not has a HealthBar.", tag);
        }

        return bar;
    }

    private EntityHealthBar? BarOrAlert(int objID, string alert)
    {
        var bar = _healthBarDict.GetValueOrDefault(objID).Alive();
        if (bar is null)
        {
            LogManager.LogAlertDebug($"{alert}{objID}");
        }

        return bar;
    }
}
