namespace Client.Ui;

/// <summary>The description of a prompt that the scripts show.</summary>
public sealed class PromptArgument
{
    public string? msg;
    public string? confirmBtnStr;
    public Action? onConfrim;
    public string? cancelBtnStr;
    public Action? onCancel;
    public bool isEscape;
    public bool isShowCloseBtn = true;
    public bool isCountDown;
    public long countdown;
    public string? countdownMsg;
}

/// <summary>Has no members: prompts are shown through notifications.</summary>
public sealed class PromptManager;

public enum TipType
{
    NONE,
    TipMsg,
    TipItem,
    TipPower,
}

/// <summary>The description of a passing tip: a message, a gained item or a change of power.</summary>
public sealed class TipsVO
{
    public TipType tipType;
    public string? msg;
    public AwardElem? item;
    public int changePower;
}

public sealed class AwardElem
{
    public int type;
    public int value;
    public int num;
    public bool isGreyIcon;
}
