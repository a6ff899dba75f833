using UIComponent;

namespace UI;

/// <summary>A hero whom the player can show on the profile. Heroes not owned are grey.</summary>
public sealed class UIListViewItemFigure : Component
{
    static readonly EventTriggerType[] Drags = [EventTriggerType.BeginDrag, EventTriggerType.Drag, EventTriggerType.EndDrag];

    SceneObject? _highlight, _checkmark;
    Image? _heroIcon, _bgImage;
    HeroData? _heroData;
    Action<UIListViewItemFigure>? _clickHandler;
    Action<EventTriggerType, PointerData>? _dragHandler;

    /// <summary>Who has subscribed already stays subscribed once.</summary>
    public event Action<UIListViewItemFigure> OnEventFigureClicked
    {
        add => _clickHandler = _clickHandler - value + value;
        remove => _clickHandler -= value;
    }

    /// <summary>Begin, way and end of a drag. In a long list the list takes them.</summary>
    public event Action<EventTriggerType, PointerData> OnEventDrag
    {
        add => _dragHandler = _dragHandler - value + value;
        remove => _dragHandler -= value;
    }

    public HeroData? HeroData => _heroData;

    public void Init()
    {
        _highlight = Part("HighLight");
        _checkmark = Part("Check");
        _heroIcon = Part("HeroIcon").Alive?.Get<Image>();
        _bgImage = SceneObject.Find<Image>("BG");
        SetHighlight(false);
        SetCheckmark(false);
    }

    public void SetHeroData(HeroData data)
    {
        _heroData = data;
        bool owned = data.HeroId != 0;
        SetCheckmark(owned && data.ModelId == LPlayer.I.PlayerInfoHeroModelId);
        if (_heroIcon == null || data.HeroCfg is not { } row) return;

        UIHelper.SetImage(_heroIcon, row.Icon1, "NewItem", asyncMode: false);
        UIHelper.SetImage(_bgImage, UIHelper.GetHeroFrameBgKey(row.HeroType), "Quality", asyncMode: false);
        _heroIcon.Grey = !owned;
        Listen(EventTriggerListener.Get(_heroIcon.SceneObject));
    }

    public void SetHighlight(bool shown) => _highlight.Alive?.Active = shown;

    public void SetCheckmark(bool shown) => _checkmark.Alive?.Active = shown;

    SceneObject? Part(string name)
    {
        var part = SceneObject.FindChild(name);
        if (part == null) D.Error("[UIListViewItemFigure] SceneObject not found");
        return part;
    }

    void Listen(EventTriggerListener listener)
    {
        listener.RemoveListener(EventTriggerType.Click);
        listener.AddListener(EventTriggerType.Click, (_, _) => _clickHandler?.Invoke(this));
        foreach (var kind in Drags)
        {
            listener.RemoveListener(kind);
            listener.AddListener(kind, (_, data) => _dragHandler?.Invoke(kind, data));
        }
    }
}

/// <summary>A row of them in a long list. It makes as many as it needs from its first.</summary>
public sealed class UIListViewItemFigureRow : Component
{
    public List<UIListViewItemFigure> GetAllFigures() => [.. SceneObject.Children.Select(child => child.GetOrAdd<UIListViewItemFigure>())];

    /// <param name="parent">Hears which figure was clicked.</param>
    /// <param name="allData">The heroes of all rows.</param>
    /// <param name="indices">Which of them stand in this row.</param>
    public void SetHeroData(UIChangeAvatarAndFlag parent, List<HeroData> allData, List<int> indices)
    {
        var figures = GetAllFigures();
        while (figures.Count < indices.Count) figures.Add(figures[0].SceneObject.Clone(SceneObject).GetOrAdd<UIListViewItemFigure>());

        foreach (var (place, figure) in figures.Index())
        {
            figure.SceneObject.Active = place < indices.Count;
            if (place >= indices.Count) continue;

            figure.Init();
            figure.SceneObject.Name = $"Item_{indices[place]}";
            figure.SetHeroData(allData[indices[place]]);
            figure.OnEventFigureClicked += parent.OnFigureSelected;
        }
    }
}
