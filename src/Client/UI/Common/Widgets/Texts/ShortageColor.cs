namespace UI;

/// <summary>Makes a text red, such as a price that the player can't pay, in a shade that is readable on its background.</summary>
public sealed class ShortageColor : Component, IColorsText
{
    static readonly Color onDarkPaper = Color.Parse("FFB3A3");

    // Cloned because a list copies its first row, whose price may already be red.
    [Cloned] Color? enough;
    [Cloned] bool isLacking;

    Func<bool>? follows;

    public static void Show(Text? label, bool lacking)
    {
        if (label == null) return;

        var color = label.SceneObject.GetOrAdd<ShortageColor>();
        color.follows = null;
        color.Set(label, lacking);
    }

    /// <summary>Keeps the colour up to date, since the player may buy what is missing and then return to the same price.</summary>
    public static void Show(Text? label, Func<bool> lacking)
    {
        Show(label, lacking());
        label.Alive?.SceneObject.Get<ShortageColor>().follows = lacking;
    }

    /// <summary>Writes a pack's price and keeps its colour up to date.</summary>
    public static void ShowPrice(Text? label, GiftItemData pack)
    {
        label.Alive?.Value = pack.GetPrice();
        Show(label.Alive, () => pack.IsTooExpensive);
    }

    public void OnPaperChanged()
    {
        enough = null;
        Set(SceneObject.Get<Text>(), isLacking);
    }

    protected override void OnEnable()
    {
        Refresh();
        EventMgr.RegisterEvent(TEventType.RefreshAssetAck, Refresh, this);
        EventMgr.RegisterEvent(TEventType.SunsChanged, Refresh, this);
    }

    protected override void OnDisable() => EventMgr.UnregisterEvent(this);

    void Refresh()
    {
        bool lacking = follows?.Invoke() ?? isLacking;
        if (lacking != isLacking) Set(SceneObject.Get<Text>(), lacking);
    }

    void Set(Text label, bool lacking)
    {
        enough ??= label.Color;
        isLacking = lacking;
        label.Color = lacking ? RedFor(enough.Value) : enough.Value;
    }

    /// <summary>Chooses a red that suits the normal colour: light text is on a dark background.</summary>
    static Color RedFor(Color plain) => plain.G > .6f ? onDarkPaper : Theme.Color("bad");
}
