namespace UI;

/// <summary>Names the object of the roster that the item is made around.</summary>
public sealed class UIHeroItemData : UIData;

/// <summary>A hero of the roster from which a line-up is made. A click takes the card out of its place until the next refresh.</summary>
public sealed class UIHeroItem(UIHeroItemData data) : UIBase(data)
{
    [PopupField("NormalItem")] SceneObject _normalItem;
    [PopupField("NormalItem/Name/Text")] Text _name;

    HeroData? _heroData;

    public override string assetPath => "";

    public void RefreshItem(HeroData heroData)
    {
        _heroData = heroData;
        new RosterCard(_normalItem).Show(heroData);
        _name.Value = LocalizationMgr.Get(heroData.HeroCfg?.Name ?? "");
        _normalItem.Active = true;
    }

    protected override void OnLoad()
    {
        sceneObject.OnClick(Choose);
        Scroll(EventTriggerType.BeginDrag, static (list, pointer) => list.OnBeginDrag(pointer));
        Scroll(EventTriggerType.Drag, static (list, pointer) => list.OnDrag(pointer));
        Scroll(EventTriggerType.EndDrag, static (list, pointer) => list.OnEndDrag(pointer));
    }

    void Choose()
    {
        if (_heroData == null) return;

        EventMgr.FireEvent(TEventType.ClickHeroItem, _heroData, sceneObject.RectTransform);
        _normalItem.Active = false;
    }

    /// <summary>A drag on the item moves the list around it, and whoever stands over the list hears of it.</summary>
    void Scroll(EventTriggerType step, Action<SkelnScrollRect, PointerData> move) => sceneObject.AddListener(step, (_, pointer) =>
    {
        if (sceneObject.FindAbove<SkelnScrollRect>() is { } list) move(list, pointer);
        EventMgr.FireEvent(TEventType.DragHeroItem);
    });
}
