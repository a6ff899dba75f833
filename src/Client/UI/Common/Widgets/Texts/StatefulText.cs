namespace UI;

/// <summary>A label that changes its colour while the button above it is disabled.</summary>
public class StatefulText : SkelnText
{
    public enum TextState { Normal, Disabled }

    public Color normalColor { get; set { field = value; Follow(TextState.Normal); } } = Color.White;

    public Color disableColor { get; set { field = value; Follow(TextState.Disabled); } } = new(.5f, .5f, .5f);

    public TextState currentState
    {
        get;
        set
        {
            if (field == value) return;

            field = value;
            Follow(value);
        }
    }

    ButtonScale? Owner => SceneObject.Parent.Alive?.FindAbove<ButtonScale>();

    public virtual void OnAncestorButtonScaleInteractionChanged(bool isInteractive) =>
        currentState = isInteractive ? TextState.Normal : TextState.Disabled;

    protected override void OnEnable()
    {
        base.OnEnable();
        var owner = Owner;
        if (owner == null) return;

        owner.buttonInteractiveChanged += OnAncestorButtonScaleInteractionChanged;
        OnAncestorButtonScaleInteractionChanged(owner.interactable);
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        Owner.Alive?.buttonInteractiveChanged -= OnAncestorButtonScaleInteractionChanged;
    }

    void Follow(TextState state)
    {
        if (state == currentState) Color = state == TextState.Normal ? normalColor : disableColor;
    }
}

/// <summary>An image with a second picture for when it is disabled.</summary>
public class StatefulImage : SkelnImage
{
    public Picture? normalSprite, disableSprite;

    public void ChangeSprite(bool useNormal) => Picture = useNormal ? normalSprite : disableSprite;
}

/// <summary>Fades a label together with its outline.</summary>
public sealed class TextAlphaController : Component
{
    public float m_fAlpha = 1;

    Text? text;

    public static void SetAlpha(Text label, float alpha)
    {
        label.Color = label.Color with { A = alpha };
        var outline = label.SceneObject.Find<Outline>();
        if (outline != null) outline.Color = outline.Color with { A = alpha };
    }

    protected override void OnStart() => text = SceneObject.Find<Text>();

    protected override void OnUpdate()
    {
        if (text != null) SetAlpha(text, m_fAlpha);
    }
}

/// <summary>Hides the slip of paper under a label while the label has nothing to say.</summary>
public sealed class LabelPaper : Component
{
    Image paper = null!;
    Text label = null!;

    protected override void OnCreate()
    {
        paper = SceneObject.Get<Image>();
        label = SceneObject.FindBelow<Text>(inactive: true)!;
    }

    protected override void OnLateUpdate() => paper.Enabled = label.IsRunning && label.Value != "";
}

/// <summary>Turns an amount red while the player lacks it, in a shade that can be read on the label's paper.</summary>
public sealed class LackColor : Component, IColorsText
{
    static readonly Color onDarkPaper = Color.Parse("FFB3A3");

    // A list copies its first row, whose price may be red by then.
    [Cloned] Color? enough;
    [Cloned] bool isLacking;

    Func<bool>? follows;

    public static void Show(Text? label, bool lacking)
    {
        if (label == null) return;

        var color = label.SceneObject.GetOrAdd<LackColor>();
        color.follows = null;
        color.Set(label, lacking);
    }

    /// <summary>From now on by what the player owns: who buys what he lacks comes back to the same price.</summary>
    public static void Show(Text? label, Func<bool> lacking)
    {
        Show(label, lacking());
        label.Alive?.SceneObject.Get<LackColor>().follows = lacking;
    }

    /// <summary>A pack's price.</summary>
    public static void ShowPrice(Text? label, GiftItemData pack)
    {
        label.Alive?.Value = pack.GetPrice();
        Show(label.Alive, () => pack.IsTooDear);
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
        if (follows?.Invoke() is { } lacking && lacking != isLacking) Set(SceneObject.Get<Text>(), lacking);
    }

    void Set(Text label, bool lacking)
    {
        var plain = enough ??= label.Color;
        isLacking = lacking;
        label.Color = !lacking ? plain : plain.G > .6f ? onDarkPaper : Theme.Color("bad");
    }
}
