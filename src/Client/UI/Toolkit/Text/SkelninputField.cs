namespace Skeln.UI;

/// <summary>The input field of every window. Dragging the list that it stands in doesn't focus it.</summary>
[Tag("input")]
public class SkelninputField : InputField
{
    /// <summary>Selects the whole text when the field is selected.</summary>
    public bool SelectAllFlag;

    bool mShouldSelectAll;

    /// <summary>
    /// Asks <paramref name="validate"/> (text, place, typed) about each typed character: the first character of its answer is taken,
    /// and an empty answer refuses. Null lets everything through.
    /// </summary>
    public void SetOnValidateInput(Func<string, int, string, string?>? validate) =>
        Check = validate == null ? null : (text, place, typed) => validate(text, place, $"{typed}") is [var taken, ..] ? taken : '\0';

    public int CharacterLength() => Value.Length;

    public override void OnSelect(PointerData? data)
    {
        base.OnSelect(data);
        mShouldSelectAll = SelectAllFlag;
    }

    public override void OnPointerDown(PointerData data)
    {
        if (!data.Dragging) base.OnPointerDown(data);
    }

    public override void OnPointerClick(PointerData data)
    {
        if (!data.Dragging) base.OnPointerClick(data);
    }

    protected override void OnLateUpdate()
    {
        base.OnLateUpdate();

        // The press and the click that selected the field each set the caret, so this comes after both.
        if (!mShouldSelectAll || Input.PointerHeld) return;

        mShouldSelectAll = false;
        SelectAll();
    }
}
