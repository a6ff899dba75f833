namespace Platform;

/// <summary>A text field. It receives keyboard input while it is selected.</summary>
public partial class InputField : DragControl, IClickHandler
{
    /// <summary>Maximum time between the two clicks, in seconds.</summary>
    const float DoubleClickTime = .35f;

    string text = "";

    /// <summary>Text that is still being composed with an input method. It is shown at the caret but isn't part of the text yet.</summary>
    string composed = "";

    /// <summary>The selection is between these two positions.</summary>
    int caret, anchor;

    float lastClick = float.MinValue;

    /// <summary>Maximum number of characters; 0 for no limit.</summary>
    public int Limit { get; set; }

    /// <summary>Whether Enter begins a new line instead of ending the input, unless <see cref="Submitted"/> is set.</summary>
    public bool IsMultiline
    {
        get;
        set
        {
            field = value;
            Show();
        }
    }

    /// <summary>Whether to show a dot for each letter and prevent copying.</summary>
    public bool IsPassword
    {
        get;
        set
        {
            field = value;
            Show();
        }
    }

    /// <summary>The text component that shows the value. It ignores tags and doesn't shrink the text.</summary>
    public Text TextPart
    {
        get;
        set
        {
            field?.Editor = null;
            field = value;
            Show();
        }
    } = null!;

    /// <summary>Shown while the field is empty.</summary>
    public Text? Placeholder
    {
        get;
        set
        {
            field = value;
            Show();
        }
    }

    /// <summary>Values set by code are subject to Check and Limit, like typed text.</summary>
    public string Value
    {
        get => text;
        set
        {
            if (value == text) return;

            string filtered = FilterInput("", 0, value ?? "");
            Commit(filtered, filtered.Length);
        }
    }

    /// <summary>Setting it clears the selection.</summary>
    public int Caret { get => caret; set => Select(value, value); }

    public bool IsFocused { get; private set; }

    /// <summary>
    /// Called with text, position and typed character. Returns the character to insert, or '\0' to reject it; see <see cref="OnlyDigits"/>.
    /// </summary>
    public Func<string, int, char, char>? Check { get; set; }

    public Action<string>? Changed { get; set; }

    /// <summary>Called whenever the field loses the focus.</summary>
    public Action<string>? Ended { get; set; }

    /// <summary>Returns the picture for a character of the private use area (from U+E000).</summary>
    public Func<char, Picture?>? PictureOf { get; set; }

    /// <summary>If set, called on Enter instead of ending the input.</summary>
    public Action? Submitted { get; set; }

    Range Selection => Math.Min(anchor, caret)..Math.Max(anchor, caret);

    public static char OnlyDigits(string text, int place, char typed) => char.IsAsciiDigit(typed) ? typed : '\0';

    public void Focus()
    {
        if (!AcceptsInput || IsFocused) return;

        IsFocused = true;
        UIInput.Selected = SceneObject;
        Caret = text.Length;
    }

    public void SelectAll() => Select(0, text.Length);

    public override void OnSelect(PointerData? data)
    {
        base.OnSelect(data);
        Focus();
    }

    public override void OnDeselect(PointerData? data)
    {
        base.OnDeselect(data);
        EndInput();
    }

    public override void OnPointerDown(PointerData data)
    {
        base.OnPointerDown(data);
        Focus();
        if (IsFocused) Caret = IndexAt(data);
    }

    public override void OnDrag(PointerData data)
    {
        if (IsFocused) Select(anchor, IndexAt(data));
    }

    /// <summary>Selects the whole text on a double click.</summary>
    public virtual void OnPointerClick(PointerData data)
    {
        if (!IsFocused || data.Dragging) return;

        if (Clock.RealTime - lastClick < DoubleClickTime) SelectAll();
        lastClick = Clock.RealTime;
    }

    internal void Take(Keystroke key)
    {
        if (!IsFocused || !Interactable) return;

        switch (key.Key)
        {
            case Key.Text: Compose(""); Replace(key.Text); break;
            case Key.Compose: Compose(key.Text); break;
            case Key.Paste: Replace(App.Clipboard); break;
            case Key.Enter when Submitted != null: if (!key.IsRepeat) Submitted(); break;
            case Key.Enter when IsMultiline: Replace("\n"); break;
            case Key.Enter: EndInput(); break;
            case Key.Tab: FocusNext(key.Shift ? -1 : 1); break;
            case Key.Backspace: Erase(-1); break;
            case Key.Delete: Erase(1); break;
            case Key.SelectAll: SelectAll(); break;
            case Key.Copy or Key.Cut: Copy(cut: key.Key == Key.Cut); break;
            default: MoveCaret(key); break;
        }
    }

    internal override void OnRunningChanged()
    {
        base.OnRunningChanged();
        if (IsRunning)
            Show();
        else
            EndInput();
    }

    /// <summary>Moves the focus to the next or previous field below the nearest canvas. The last field is followed by the first.</summary>
    void FocusNext(int step)
    {
        var canvas = SceneObject.FindAbove<Canvas>()!.SceneObject;
        InputField[] fields = [.. canvas.AllBelow<InputField>().Where(field => field.AcceptsInput)];
        int place = Array.IndexOf(fields, this) + step;
        var next = fields[(place + fields.Length) % fields.Length];

        next.Focus();
        if (!next.IsMultiline) next.SelectAll();
    }

    void EndInput()
    {
        if (!IsFocused) return;

        IsFocused = false;

        // A player who clicks "Send" expects all visible text to be sent. In some scripts, composing only ends when the next letter is
        // typed.
        string unfinished = composed;
        Compose("");
        if (unfinished != "") Replace(unfinished);

        ClearSelection();
        if (UIInput.Selected == SceneObject) UIInput.Selected = null;
        Ended?.Invoke(text);
    }

    void Replace(string typed)
    {
        int start = Selection.Start.Value;
        string rest = text[..start] + text[Selection.End..];
        string result = FilterInput(rest, start, typed);
        if (typed == "" || result != rest) Commit(result, start + result.Length - rest.Length);
    }

    void EraseSelection() => Replace("");

    /// <summary>Clears the selection without changing the text or moving the caret.</summary>
    void ClearSelection() => Select(caret, caret);

    /// <summary>Shows text at the caret that is still being composed.</summary>
    void Compose(string signs)
    {
        if (signs != "" && anchor != caret) EraseSelection();
        if (Changes.Apply(ref composed, signs)) Show();
    }

    void Erase(int direction)
    {
        if (anchor == caret) anchor = Beside(caret, direction);
        EraseSelection();
    }

    void Copy(bool cut)
    {
        if (anchor == caret || IsPassword) return;

        App.Clipboard = text[Selection];
        if (cut) EraseSelection();
    }

    void MoveCaret(Keystroke key)
    {
        bool collapses = anchor != caret && !key.Shift;
        int place = key.Key switch
        {
            Key.Left => collapses ? Selection.Start.Value : Beside(caret, -1),
            Key.Right => collapses ? Selection.End.Value : Beside(caret, 1),
            Key.Up => IndexFromCaret(lines: 1, 0),
            Key.Down => IndexFromCaret(lines: -1, 0),
            Key.PageUp => 0,
            Key.PageDown => text.Length,
            Key.Home => IndexFromCaret(lines: 0, -FarAway),
            _ => IndexFromCaret(lines: 0, FarAway),
        };
        Select(key.Shift ? anchor : place, place);
    }

    /// <summary>Inserts as much of the typed text as is allowed.</summary>
    string FilterInput(string into, int place, string typed)
    {
        for (int i = 0; i < typed.Length; i++)
        {
            // A surrogate pair must be inserted as a whole.
            int length = char.IsSurrogatePair(typed, i) ? 2 : 1;
            if (Limit > 0 && into.Length + length > Limit) break;

            string accepted = string.Concat(typed.Substring(i, length).Select(c => Check?.Invoke(into, place, c) ?? c));
            i += length - 1;
            // The layout leaves the literal mark out, so the caret behind it would be in the wrong place.
            if (accepted.Any(c => c == Markup.Literal || (char.IsControl(c) && !(c == '\n' && IsMultiline)))) continue;

            into = into.Insert(place, accepted);
            place += length;
        }

        return into;
    }

    int Beside(int place, int direction)
    {
        do place += direction;
        while (place > 0 && place < text.Length && ShapedText.IsContinuation(text[place]));
        return Math.Clamp(place, 0, text.Length);
    }

    void Commit(string value, int place)
    {
        bool changed = Changes.Apply(ref text, value);
        Caret = place;
        if (changed) Changed?.Invoke(text);
    }

    void Select(int from, int to)
    {
        anchor = Math.Clamp(from, 0, text.Length);
        caret = Math.Clamp(to, 0, text.Length);
        blinkStart = Clock.RealTime;
        Show();
    }
}
