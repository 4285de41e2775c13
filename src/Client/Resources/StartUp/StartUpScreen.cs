using System.Globalization;

namespace Client.Resources;

/// <summary>What start-up tells and asks the player. Texts go by the ids of <see cref="VersionCommonConst"/>.</summary>
internal static class StartUpScreen
{
    private static readonly Action Quit = Application.Quit;

    public static string Text(int id, params object[] arguments)
    {
        string text = MetaDataManager.Instance.GetVersionCommonPrompt(id);
        return arguments is [] ? text : string.Format(CultureInfo.CurrentCulture, text, arguments);
    }

    /// <summary>Returns the text. <paramref name="progress"/> is a float, or the integer 0 or 1.</summary>
    public static string Show(int id, object progress, params object[] arguments)
    {
        string text = Text(id, arguments);
        AppFacade.Instance.SendNotification("UpdateLoadingContent", text);
        AppFacade.Instance.SendNotification("UpdateLoadingProgress", progress);
        return text;
    }

    public static void ShowCopied(int done, int total) =>
        Show(VersionCommonConst.data_loading_first_time, (float)done / total, $"{100f * done / total:N1}");

    /// <summary>Logs the cause and ends start-up. The code behind the text tells the places apart that share it.</summary>
    public static void Fail(string cause, int id, string code = "")
    {
        LogManager.LogError(cause);
        DataError(Text(id) + code);
    }

    /// <summary>A prompt whose only way on is to quit.</summary>
    public static void DataError(string content)
    {
        InstallTurn.End();
        Confirm(content, Quit);
    }

    public static void Prompt(string content, Action onConfirm, Action onCancel) => Confirm(content, onConfirm, onCancel);

    private static void Confirm(params object[] body) => AppFacade.Instance.SendNotification(NotiConst.PROMPT, body, "Confirm");
}
