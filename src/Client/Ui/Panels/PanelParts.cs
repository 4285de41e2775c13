using System.Diagnostics.CodeAnalysis;

namespace Client.Ui;

/// <summary>For views that pick their parts out of a template: what is missing is logged as an error.</summary>
internal static class PanelParts
{
    public static bool Require<T>(T? found, string error, [NotNullWhen(true)] out T? part) where T : class
    {
        part = found.Alive();
        if (part is null)
        {
            LogManager.LogError(error);
        }

        return part is not null;
    }

    /// <summary>Whether the node that the panel manager has handed over is still there.</summary>
    public static bool Arrived(Node? panel)
    {
        if (!panel.IsAlive())
        {
            LogManager.LogAlertDebug(panel is null ? "'obj' is null." : "'panelGO' is null.", "GameManager.ReadyToExtractRes");
        }

        return panel.IsAlive();
    }
}
