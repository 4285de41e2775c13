/*
 * Turns pointer, focus and key events into edits of one line of text kept by a TextEditor, and
 * draws the result on the label. Keystrokes arrive at OnKeystroke, other events pass through the
 * base class to Handle, and code sets Value. NoteChange compares the text before and after and
 * raises Changed; ShowText rebuilds the label and ShowCaret places caret and selection. An input
 * method's unfinished text is only displayed and is not part of Value.
 */
using Engine.Interaction;

namespace Engine.Ui;

/// <summary>One line that the player can edit. Its label shows the text, the placeholder, the caret and the selection.</summary>
public sealed class InputField : Control, IKeyListener
{
    private const char Bullet = '•';
    private const float BlinkSeconds = 0.53f;

    private readonly TextEditor _editor = new();
    private string _composition = "";
    private float _lastActivity;
    /// <summary>
    /// Set by gaining the focus or by a key that changes the text, cleared by EndEdit, so one edit
    /// raises EditEnded once: after Enter, losing the focus raises it again only if the text was
    /// edited further.
    /// </summary>
    private bool _editing;

    /// <summary>The most characters it takes; 0 sets no limit.</summary>
    public int Limit { get => _editor.Limit; set => _editor.Limit = value; }

    public bool Password
    {
        get => _editor.IsSecret;
        set
        {
            _editor.IsSecret = value;
            ShowText();
        }
    }

    public string Value
    {
        get => _editor.Text;
        set
        {
            string before = Value;
            _editor.SetText(value ?? "");
            NoteChange(before);
        }
    }

    public string Placeholder
    {
        get;
        set
        {
            field = value;
            ShowText();
        }
    } = "";

    /// <summary>The label's colour, fainter, unless one is given.</summary>
    public Color? PlaceholderColor { get; set; }

    public Color SelectionColor { get; set; } = new(0.95f, 0.72f, 0.29f, 0.55f);

    /// <summary>Shown in place of the face's sprites while <see cref="IsWrong"/>.</summary>
    public Rendering.Sprite? Wrong { get; set; }

    /// <summary>Marks a mistake until the text changes.</summary>
    [Transient]
    public bool IsWrong
    {
        get;
        set
        {
            field = value;
            ShowState();
        }
    }

    public WidgetEvent<string> Changed { get; set; } = new();

    /// <summary>Enter was pressed or the focus left.</summary>
    public WidgetEvent<string> EditEnded { get; set; } = new();

    /// <summary>Enter was pressed; it follows <see cref="EditEnded"/>, and the field keeps the focus.</summary>
    public WidgetEvent<string> Submitted { get; set; } = new();

    private protected override bool KeepsFocusAfterPress => Interactable;

    private protected override bool ShowsChosen => HasFocus;

    private bool ShowsPlaceholder => Value.Length + _composition.Length == 0;

    bool IKeyListener.OnKeystroke(Keystroke stroke)
    {
        // While an input method composes, its keys are its own.
        if (!Interactable || !Enabled || (stroke.Key != Key.None && Input.Composition.Length > 0))
        {
            return true;
        }

        string before = Value;
        bool used = _editor.Apply(stroke);
        _editing |= Value != before;
        NoteChange(before);
        return used;
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        if (Label is null)
        {
            Log.Error($"The input field {Node.Path} has no text under it to show its value.");
            return;
        }

        // Point finds the character by X alone, which needs an unwrapped line.
        Label.Rich = Label.Wrap = false;
        Label.Editing = new();
        ShowText();
    }

    /// <summary>
    /// The flag falls after the base has given up the focus; an edit still open by then ends
    /// without EditEnded.
    /// </summary>
    protected override void OnDisable()
    {
        base.OnDisable();
        (_editing, _composition) = (false, "");
        ShowText();
    }

    private protected override Rendering.Sprite? SpriteFor(bool lit, bool pressed) =>
        (IsWrong && Interactable ? Wrong : null) ?? base.SpriteFor(lit, pressed);

    private protected override Color? LabelColor(bool lit) =>
        ShowsPlaceholder ? PlaceholderColor ?? Label?.Color.WithAlpha(0.55f) : base.LabelColor(lit);

    private protected override bool AlsoWants(UiEventKind kind) =>
        kind is UiEventKind.Drag or UiEventKind.UpdateSelected or UiEventKind.Submit or UiEventKind.Cancel;

    private protected override void Handle(UiEventKind kind, UiEvent uiEvent)
    {
        switch (kind)
        {
            // Only the caret is drawn here: ShowText would restart the blink on each such event,
            // and the caret would not go dark.
            case UiEventKind.UpdateSelected when _composition == Input.Composition:
                ShowCaret();
                return;
            case UiEventKind.UpdateSelected:
                _composition = Input.Composition;
                break;
            case UiEventKind.Select:
                _editing = true;
                _editor.SelectAll();
                break;
            case UiEventKind.Down or UiEventKind.Drag:
                Point(uiEvent, dragging: kind == UiEventKind.Drag);
                break;
            // A second Enter without a change in between raises Submitted alone, as EndEdit finds
            // no open edit.
            case UiEventKind.Submit:
                EndEdit();
                Submitted.Raise(Value);
                break;
            case UiEventKind.Cancel:
                Focus.Current = null;
                break;
            // Control passes this on even when the field is not interactable, so an open edit
            // still ends.
            case UiEventKind.Deselect:
                _composition = "";
                EndEdit();
                break;
            default:
                return;
        }

        ShowText();
    }

    private void Point(UiEvent uiEvent, bool dragging)
    {
        if (Label.IsAlive() && Label.Area.ScreenToLocal(uiEvent.Position, out var local))
        {
            int index = Label.IndexAt(local.X);
            // An index between the halves of a surrogate pair moves behind it: with a pair at 1
            // and 2, a hit at 2 becomes 3.
            bool splitsPair = index < Value.Length && char.IsLowSurrogate(Value[index]);
            _editor.MoveCaret(splitsPair ? index + 1 : index, dragging || Input.IsHeld(Key.Shift));
            if (!dragging && uiEvent.ClickCount > 1)
            {
                (uiEvent.ClickCount == 2 ? (Action)_editor.SelectWord : _editor.SelectAll)();
            }
        }
    }

    private void EndEdit()
    {
        if (_editing)
        {
            // Cleared before the event, so a handler that takes the focus away does not raise it
            // twice.
            _editing = false;
            EditEnded.Raise(Value);
        }
    }

    private void NoteChange(string before)
    {
        ShowText();
        if (IsCreated && Value != before)
        {
            // Reset before Changed, so that a handler can check the new text and set the mark
            // again.
            IsWrong = false;
            Changed.Raise(Value);
        }
    }

    private void ShowText()
    {
        if (IsCreated && Label.IsAlive())
        {
            // With "abcd", the caret at 2 and "xy" being composed, the label shows "abxycd";
            // ShowCaret then puts the caret at 4 and the mark at 2, so the composed part is
            // marked.
            string shown = Value.Insert(_editor.Caret, _composition);
            // One bullet for each char keeps indexes in the label equal to those in the text.
            Label.Value = ShowsPlaceholder ? Placeholder : Password ? new(Bullet, shown.Length) : shown;
            _lastActivity = Time.UnscaledNow;
            ShowCaret();
            ShowState();
        }
    }

    private void ShowCaret()
    {
        // Lit for the first 0.53 s of every 1.06 s since the last activity: dark at 0.6 s, lit
        // again at 1.2 s.
        bool lit = (Time.UnscaledNow - _lastActivity) % (2 * BlinkSeconds) < BlinkSeconds;
        int caret = _editor.Caret + _composition.Length;
        int mark = _composition.Length > 0 ? _editor.Caret : _editor.Mark;
        Label.Alive()?.Editing = HasFocus ? new(caret, mark, lit, SelectionColor) : new EditMarks();
    }
}
