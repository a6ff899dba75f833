namespace Skeln.UI;

/// <summary>
/// The input field of every window. It takes the keyboard at the click, so dragging the list that it stands in only scrolls.
/// </summary>
[Tag("input")]
public class SkelninputField : InputField
{
    /// <summary>The answer of a <see cref="InputField.Check"/> that doesn't take the character.</summary>
    const char Refused = '\0';

    /// <summary>Selects the whole text when the field is selected.</summary>
    public bool SelectAllFlag;

    bool shouldSelectAll;

    /// <summary>Until it is edited, a field leaves drags to what scrolls above it.</summary>
    public override bool TakesDrag => IsFocused && base.TakesDrag;

    /// <summary>
    /// Asks <paramref name="validate"/> (text, place, typed) about each typed character: the first character of its answer is taken,
    /// and an empty answer refuses. Null lets everything through.
    /// </summary>
    public void SetOnValidateInput(Func<string, int, string, string?>? validate)
    {
        if (validate == null)
            Check = null;
        else
            Check = (text, place, typed) => validate(text, place, $"{typed}") is [var taken, ..] ? taken : Refused;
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

    // The click that selects the field also sets the caret, so this comes after it.
    protected override void OnLateUpdate()
    {
        base.OnLateUpdate();
        if (!shouldSelectAll) return;

        shouldSelectAll = false;
        SelectAll();
    }
}
