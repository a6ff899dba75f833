namespace Skeln.UI;

/// <summary>Takes the focus on a click, not on a press, so dragging the list that contains the field just scrolls.</summary>
[Tag("input")]
public class SkelninputField : InputField
{
    /// <summary>Returned by an <see cref="InputField.Check"/> to reject the character.</summary>
    const char RejectedChar = '\0';

    /// <summary>Whether to select the whole text when the field is selected.</summary>
    public bool SelectAllFlag;

    bool shouldSelectAll;

    /// <summary>Until it is being edited, the field leaves drags to the scroll area above it.</summary>
    public override bool AcceptsDrag => IsFocused && base.AcceptsDrag;

    /// <summary>
    /// Sets a callback that checks each new character, also if code sets the value; null if everything is allowed. It gets the text, the
    /// position and the character. The first character of its result is inserted. If the result is empty or null, nothing is inserted.
    /// </summary>
    public void SetOnValidateInput(Func<string, int, string, string?>? validate)
    {
        if (validate == null)
            Check = null;
        else
            Check = (text, place, typed) => validate(text, place, $"{typed}") is [var accepted, ..] ? accepted : RejectedChar;
    }

    public int CharacterLength() => Value.Length;

    public override void OnSelect(PointerData? data)
    {
        base.OnSelect(data);
        shouldSelectAll = SelectAllFlag;
    }

    public override void OnPointerDown(PointerData data)
    {
        if (IsFocused) base.OnPointerDown(data);
    }

    public override void OnPointerClick(PointerData data)
    {
        if (data.Dragging) return;

        if (!IsFocused)
        {
            base.OnPointerDown(data);
            OnPointerUp(data);
        }

        base.OnPointerClick(data);
    }

    // Select the text here, since the click that selects the field also sets the caret.
    protected override void OnLateUpdate()
    {
        base.OnLateUpdate();
        if (!shouldSelectAll) return;

        shouldSelectAll = false;
        SelectAll();
    }
}
