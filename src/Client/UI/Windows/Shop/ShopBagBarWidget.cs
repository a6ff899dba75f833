namespace UI;

/// <summary>Selects a quantity with a slider, with plus and minus buttons and, if the template has an input field, by typing.</summary>
public sealed class ShopBagBarWidget(SceneObject root) : UIWidgetBase(root)
{
    Slider slider = null!;
    InputField? typed;
    Text? shown;

    /// <summary>Called when the quantity has changed.</summary>
    public Action? Changed { get; set; }

    public int Count { get; private set; } = 1;

    public int MaxCount { get; private set; } = 1;

    public void SetData(int maxCount, int count = 1)
    {
        MaxCount = Math.Max(1, maxCount);
        slider.Whole = true;
        slider.Min = 0;
        slider.Max = MaxCount;
        Choose(count);
    }

    protected override void OnInit()
    {
        slider = FindFirst<Slider>("slider", "Slider")!;
        typed = FindFirst<InputField>("Input/Num", "Number/BG/Num");
        shown = GetComponent<Text>("Number/Num");

        slider.Changed = value => Choose((int)value);
        rootObj.Child("BtnAdd").OnEachClick(() => Step(1, "Shop_slider_desc_02"));
        rootObj.Child("BtnReduce").OnEachClick(() => Step(-1, "Shop_slider_desc_01"));
        typed.Alive?.Check = InputField.OnlyDigits;
        typed.Alive?.Ended = OnInputEnded;
    }

    /// <summary>Selects the typed number. Any other text restores the previous one.</summary>
    void OnInputEnded(string text)
    {
        bool isNumber = long.TryParse(text, out long count);
        Choose(isNumber ? int.CreateSaturating(count) : Count);
    }

    void Step(int by, string refusal)
    {
        if (Count + by >= 1 && Count + by <= MaxCount)
            Choose(Count + by);
        else
            FloatTips.FloatKey(refusal);
    }

    void Choose(int count)
    {
        int before = Count;
        Count = Math.Clamp(count, 1, MaxCount);
        slider.Value = Count;

        // The page may be refreshed while the player is typing.
        if (typed.Alive is { IsFocused: false } field) field.Value = $"{Count}";
        shown.Alive?.Value = $"{Count}";
        if (Count != before) Changed?.Invoke();
    }
}
