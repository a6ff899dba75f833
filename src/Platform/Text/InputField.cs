namespace Platform;

public class InputField : DragControl, IClickHandler
{
    public string Value { get; set; } = "";
    public Text TextPart { get; set; } = null!;
    public Text? Placeholder { get; set; }
    public int Limit { get; set; }
    public int Caret { get; set; }
    public int SelectionStart { get; set; }
    public bool ManyLines { get; set; }
    public bool IsFocused => default;
    /// <summary>Check(text, place, typed) gives the character to take; '\0' refuses.</summary>
    public Func<string, int, char, char>? Check { get; set; }
    public Action<string>? Changed { get; set; }
    public Action<string>? Ended { get; set; }
    public void Focus() { }
    public void SelectAll() { }
    public virtual void OnPointerClick(PointerData data) { }
}
