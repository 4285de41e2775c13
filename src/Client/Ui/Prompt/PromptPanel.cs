/*
 * Drives the message box that PromptCommand fills. OnCreate finds the text and the buttons and
 * raises the canvas; SetContent and SetFunc then write to those parts, and OnStart binds the
 * clicks. The LuaBehaviour that carries the clicks must be on the node before OnStart runs.
 */
using Engine.Ui;

namespace Client.Ui;

/// <summary>A message with an OK button and, for a question, a cancel button.</summary>
public sealed class PromptPanel : View
{
    /// <summary>Above the loading screen and its bar.</summary>
    private const int Order = 10001;

    private static readonly Vector3 OkBesideCancel = new(126, -160, 0);
    private static readonly Vector3 OkAlone = new(0, -160, 0);

    private Text? _contentText;
    private Transform? _btnOKTF;
    private Transform? _btnCanelTF;
    private LuaBehaviour? _luaBehaviour;
    private Action? _ok;
    private Action? _cancel;

    /// <summary>
    /// Without a text from OnCreate the message is dropped silently.
    /// </summary>
    public void SetContent(string content) => _contentText?.Value = content;

    public void SetFunc(Action? ok, Action? cancel)
    {
        // A refused call leaves the earlier actions and buttons as they were.
        if (ok is null)
        {
            LogManager.LogError("SetFunc failed. ok is null.");
            return;
        }

        (_ok, _cancel) = (ok, cancel);
        _btnCanelTF?.Node.SetActive(cancel is not null);
        // With a cancel button OK moves to x 126 to make room; alone it sits at x 0.
        _btnOKTF?.LocalPosition = cancel is null ? OkAlone : OkBesideCancel;
    }

    public void ClickOkBtn() => _ok?.Invoke();

    public void ClickCanelBtn() => _cancel?.Invoke();

    protected override void OnCreate()
    {
        base.OnCreate();
        if (Require.That(GetComponent<Canvas>(), "canvas is null. _transform:" + Name, out var canvas))
        {
            // Replaces the order that the panel manager gave by the panel's place in the stack.
            canvas.SortingOrder = Order;
            _contentText = Transform.Find("Content/Text")?.GetComponent<Text>();
            if (Require.That(Transform.Find("BtnOk"), "_btnOKTF is null.", out _btnOKTF))
            {
                Require.That(Transform.Find("BtnCancel"), "_btnCanelTF is null.", out _btnCanelTF);
            }
        }
    }

    protected override void OnStart()
    {
        base.OnStart();
        // Looked up here and not in OnCreate, because PromptCommand adds it after this view.
        if (Require.That(GetComponent<LuaBehaviour>(), "_luaBehaviour is null. _transform:" + Name, out _luaBehaviour))
        {
            _luaBehaviour.AddClick(_btnOKTF, ClickOkBtn);
            _luaBehaviour.AddClick(_btnCanelTF, ClickCanelBtn);

            // Enter answers it, and no longer goes to a field under it.
            _btnOKTF?.GetComponent<Button>()?.TakeFocus();
        }
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        if (Require.That(_luaBehaviour, "_luaBehaviour is null.", out var binding) && Require.That(_btnOKTF, "_btnOKTF is null.", out var ok))
        {
            binding.RemoveClick(ok);
        }
    }
}
