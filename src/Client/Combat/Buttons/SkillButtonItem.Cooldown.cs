/*
 * Counts a skill's cooldown down on its button. StartSkillCD stores the seconds left and starts a
 * repeating timer; UpdateSkillCD takes off the time passed, repaints the dial and, at zero, stops
 * the timer and frees the button. The button's Enabled flag also records whether the dial is up,
 * so both change together.
 */
using System.Globalization;

namespace Client.Combat;

public sealed partial class SkillButtonItem
{
    public const float UPDATE_CD_INTERVAL = 0.1f;

    private float _secondsLeft;
    private int _timer = TimerManager.NoTimer;

    internal void StartSkillCD(Skill? skill)
    {
        // Turns away a null skill, one with no time left, and a skill that belongs to another
        // button.
        if (Require.Found(skill, "skill is null.") is not { LeftTime: > 0 } cooling || cooling.SkillID != _skillID)
        {
            return;
        }

        _secondsLeft = cooling.LeftTime;
        if (_cooldownMillis < 1)
        {
            LogManager.LogError($"invalid _skillMetaCD:{_cooldownMillis}; _skillMetaID:{_skillID}.");
        }
        else if (Require.That(ManagerUtil.TimerManager, "timerManager is null."))
        {
            // Drops a running timer first; two of them would take the passed time off twice.
            TimerUtil.Remove(ref _timer);
            _timer = TimerUtil.Every(UPDATE_CD_INTERVAL, UpdateSkillCD);
        }
    }

    internal void UpdateSkillCD(object? param, float passTime)
    {
        if ((_secondsLeft -= passTime) > 0)
        {
            ShowCooldown();
            return;
        }

        if (_timer == TimerManager.NoTimer)
        {
            LogManager.LogError("_skillCDTimer != -1");
        }
        else
        {
            LogManager.LogDebug($"RemoveTimer. _skillCDTimer:{_timer}");
        }

        TimerUtil.Remove(ref _timer);
        _secondsLeft = 0;
        // A cooldown that ends before ShowCooldown has disabled the button skips the ready effect.
        if (_button is { Enabled: false })
        {
            _button.Enabled = true;
            ShowDial(false);
            _readyEffect?.SetActive(true);
            _readyEffect?.GetComponent<SkillCDEffect>()?.PlayCDEffect();
        }
    }

    private void ShowCooldown()
    {
        if (_button is { Enabled: true })
        {
            _button.Enabled = false;
            ShowDial(true);
            _readyEffect?.SetActive(false);
        }

        // Seconds over milliseconds, hence the factor: 3 s left of 12000 ms gives a mask of 0.25
        // and a border of 0.75.
        float share = _secondsLeft / (_cooldownMillis * 0.001f);
        _mask?.FillAmount = share;
        _border?.FillAmount = 1 - share;
        // Whole seconds are cut, not rounded: 3.7 shows "3", 0.42 shows "0.4", and under 0.1 the
        // text is blank.
        _countdown?.Value = _secondsLeft switch
        {
            < 0.1f => "",
            < 1 => _secondsLeft.ToString("F1", CultureInfo.InvariantCulture),
            _ => ((int)_secondsLeft).ToString(CultureInfo.InvariantCulture),
        };
    }

    private void ShowDial(bool shown)
    {
        _mask?.Node.SetActive(shown);
        _border?.Node.SetActive(shown);
        _countdown?.Value = "";
    }
}
