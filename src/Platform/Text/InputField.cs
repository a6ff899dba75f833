namespace Platform;

/// <summary>A text that the player edits. It takes the keyboard while it is selected.</summary>
public partial class InputField : DragControl, IClickHandler
{
    /// <summary>In seconds, from one click to the next.</summary>
    const float DoubleClickTime = .35f;

    string text = "";

    /// <summary>What the system is still putting together; it shows at the caret and isn't part of the text yet.</summary>
    string composed = "";

    /// <summary>The selection lies between the two.</summary>
    int caret, anchor;

    float lastClick = float.MinValue;

    /// <summary>The most characters; 0 = no limit.</summary>
    public int Limit { get; set; }

    /// <summary>Whether Enter begins a new line instead of ending the input.</summary>
    public bool ManyLines
    {
        get;
        set
        {
            field = value;
            Show();
        }
    }

    /// <summary>Shows a dot for each letter, and lets nobody copy them.</summary>
    public bool IsSecret
    {
        get;
        set
        {
            field = value;
            Show();
        }
    }

    /// <summary>Shows the value; it then reads no tags and doesn't shrink.</summary>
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

    /// <summary>What code assigns passes Check and Limit like what is typed.</summary>
    public string Value
    {
        get => text;
        set
        {
            if (value == text) return;

            string taken = Admit("", 0, value ?? "");
            Commit(taken, taken.Length);
        }
    }

    /// <summary>Setting it selects nothing.</summary>
    public int Caret { get => caret; set => Select(value, value); }

    public bool IsFocused { get; private set; }

    /// <summary>Check(text, place, typed) gives the character to take; '\0' refuses. <see cref="OnlyDigits"/> is one.</summary>
    public Func<string, int, char, char>? Check { get; set; }

    public Action<string>? Changed { get; set; }

    /// <summary>Called on Enter, and whenever else the field loses the keyboard.</summary>
    public Action<string>? Ended { get; set; }

    /// <summary>What stands for each character of the private area (from U+E000).</summary>
    public Func<char, Picture?>? PictureOf { get; set; }

    /// <summary>Called on Enter in place of <see cref="Ended"/>: the field keeps the keyboard.</summary>
    public Action? Entered { get; set; }

    Range Selection => Math.Min(anchor, caret)..Math.Max(anchor, caret);

    public static char OnlyDigits(string text, int place, char typed) => char.IsAsciiDigit(typed) ? typed : '\0';

    public void Focus()
    {
        if (!TakesInput || IsFocused) return;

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
        if (IsFocused) Caret = PlaceAt(data);
    }

    public override void OnDrag(PointerData data)
    {
        if (IsFocused) Select(anchor, PlaceAt(data));
    }

    /// <summary>Selects all at a double click.</summary>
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
            case Key.Enter when Entered != null: if (!key.Repeated) Entered(); break;
            case Key.Enter when ManyLines: Replace("\n"); break;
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

    /// <summary>Gives the keyboard to the window's next field, and after the last one to the first.</summary>
    void FocusNext(int step)
    {
        var window = SceneObject.FindAbove<Canvas>()!.SceneObject;
        InputField[] fields = [.. window.AllBelow<InputField>().Where(field => field.TakesInput)];
        int place = Array.IndexOf(fields, this) + step;
        var next = fields[(place + fields.Length) % fields.Length];

        next.Focus();
        if (!next.ManyLines) next.SelectAll();
    }

    void EndInput()
    {
        if (!IsFocused) return;

        IsFocused = false;

        // A player who clicks on "send" means all that he sees, and some scripts compose until the next letter comes.
        string unfinished = composed;
        Compose("");
        if (unfinished != "") Replace(unfinished);

        DropSelection();
        if (UIInput.Selected == SceneObject) UIInput.Selected = null;
        Ended?.Invoke(text);
    }

    void Replace(string typed)
    {
        int start = Selection.Start.Value;
        string rest = text[..start] + text[Selection.End..];
        string result = Admit(rest, start, typed);
        if (typed == "" || result != rest) Commit(result, start + result.Length - rest.Length);
    }

    void EraseSelection() => Replace("");

    /// <summary>The text stays, and the caret too.</summary>
    void DropSelection() => Select(caret, caret);

    /// <summary>Shows at the caret what isn't written yet.</summary>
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
        if (anchor == caret || IsSecret) return;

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
            Key.Up => PlaceFromCaret(lines: 1, 0),
            Key.Down => PlaceFromCaret(lines: -1, 0),
            Key.PageUp => 0,
            Key.PageDown => text.Length,
            Key.Home => PlaceFromCaret(lines: 0, -FarAway),
            _ => PlaceFromCaret(lines: 0, FarAway),
        };
        Select(key.Shift ? anchor : place, place);
    }

    /// <summary>The text with as much of the typed one as may go in.</summary>
    string Admit(string into, int place, string typed)
    {
        for (int i = 0; i < typed.Length; i++)
        {
            // Both halves of a pair go in, or neither.
            int length = char.IsSurrogatePair(typed, i) ? 2 : 1;
            if (Limit > 0 && into.Length + length > Limit) break;

            string taken = string.Concat(typed.Substring(i, length).Select(c => Check?.Invoke(into, place, c) ?? c));
            i += length - 1;
            if (taken.Any(c => char.IsControl(c) && !(c == '\n' && ManyLines))) continue;

            into = into.Insert(place, taken);
            place += length;
        }

        return into;
    }

    int Beside(int place, int direction)
    {
        do place += direction;
        while (place > 0 && place < text.Length && ShapedText.Continues(text[place]));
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
