namespace Engine.Interaction;

/// <summary>The desktop's clipboard; a host supplies it as a service.</summary>
public interface IClipboard
{
    string Text { get; set; }
}

/// <summary>The host's clipboard, or one that lives only in this run.</summary>
public static class Clipboard
{
    public static string Text
    {
        get => Current.Text;
        set => Current.Text = value;
    }

    private static IClipboard Current => Services.Find<IClipboard>() ?? Services.Get<InMemory>();

    private sealed class InMemory : IClipboard
    {
        public string Text { get; set; } = "";
    }
}
