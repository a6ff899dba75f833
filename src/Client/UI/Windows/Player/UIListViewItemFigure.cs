namespace UI;

/// <summary>A hero that the player can show on their profile. Heroes that they don't own are grey.</summary>
public sealed class UIListViewItemFigure : Component
{
    static readonly EventTriggerType[] drags = [EventTriggerType.BeginDrag, EventTriggerType.Drag, EventTriggerType.EndDrag];

    SceneObject? highlight, checkmark;
    Image? heroIcon, bgImage;
    HeroData? heroData;
    Action<UIListViewItemFigure>? clickHandler;
    Action<EventTriggerType, PointerData>? dragHandler;

    /// <summary>Adding the same handler twice has no effect.</summary>
    public event Action<UIListViewItemFigure> OnEventFigureClicked
    {
        add => clickHandler = clickHandler - value + value;
        remove => clickHandler -= value;
    }

    /// <summary>Raised for the start, the moves and the end of a drag.</summary>
    public event Action<EventTriggerType, PointerData> OnEventDrag
    {
        add => dragHandler = dragHandler - value + value;
        remove => dragHandler -= value;
    }

    public HeroData? HeroData => heroData;

    public void Init()
    {
        highlight = Part("HighLight");
        checkmark = Part("Check");
        heroIcon = Part("HeroIcon").Alive?.Get<Image>();
        bgImage = SceneObject.Find<Image>("BG");
        SetHighlight(false);
        SetCheckmark(false);
    }

    /// <param name="data">Represents all of the player's copies of the hero, another of which may be in use.</param>
    public void SetHeroData(HeroData data)
    {
        heroData = data;
        bool owned = data.HeroId != 0;
        SetCheckmark(owned && data.HeroCfg?.MutexId == CH<CR8Hero>.I(LPlayer.I.PlayerInfoHeroModelId)?.MutexId);
        if (heroIcon == null || data.HeroCfg is not { } row) return;

        UIHelper.SetImage(heroIcon, row.Icon1, "NewItem", asyncMode: false);
        UIHelper.SetImage(bgImage, UIHelper.GetHeroFrameBgKey(row.HeroType), "Quality", asyncMode: false);
        heroIcon.Grey = !owned;
        AddListeners(heroIcon.SceneObject);
    }

    public void SetHighlight(bool shown) => highlight.Alive?.Active = shown;

    public void SetCheckmark(bool shown) => checkmark.Alive?.Active = shown;

    SceneObject? Part(string name)
    {
        var part = SceneObject.FindChild(name);
        if (part == null) D.Error("[UIListViewItemFigure] SceneObject not found");
        return part;
    }

    void AddListeners(SceneObject icon)
    {
        icon.SetListener(EventTriggerType.Click, (_, _) => clickHandler?.Invoke(this));
        foreach (var kind in drags)
            icon.SetListener(kind, (_, data) => dragHandler?.Invoke(kind, data));
    }
}

/// <summary>A row of heroes in a long list. The first figure is the template for the others.</summary>
public sealed class UIListViewItemFigureRow : Component
{
    public List<UIListViewItemFigure> GetAllFigures() => [.. SceneObject.Children.Select(child => child.GetOrAdd<UIListViewItemFigure>())];

    /// <param name="parent">Window that is notified of clicks.</param>
    /// <param name="allData">Heroes of all rows.</param>
    /// <param name="indices">Indexes of the heroes in this row.</param>
    public void SetHeroData(UIChangeAvatarAndFlag parent, List<HeroData> allData, List<int> indices) =>
        UIHelper.FillList(SceneObject, indices, (node, index) =>
        {
            node.Name = $"Item_{index}";
            var figure = node.GetOrAdd<UIListViewItemFigure>();
            figure.Init();
            figure.SetHeroData(allData[index]);
            figure.OnEventFigureClicked += parent.OnFigureSelected;
        });
}
