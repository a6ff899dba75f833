namespace UI;

/// <summary>A page that lists and sells packs of one type.</summary>
public abstract class UIGiftWidgetPop(SceneObject root) : UIWidgetBase(root)
{
    readonly List<UIGiftItem> uiGiftList = [];

    float timeElapsed;

    protected abstract GiftTypeEnum Type { get; }

    /// <summary>Parent node of the packs. Its first child is the template.</summary>
    protected abstract SceneObject List { get; }

    /// <summary>Whether packs that can't be bought now stay visible.</summary>
    protected virtual bool ShowsSoldOut => true;

    /// <summary>The page's packs, without free gifts.</summary>
    protected List<GiftItemData> Gifts =>
        GiftGameData.I.GetPeriodGiftDats(Type).FindAll(gift => gift.GetProductId() > 0 && (ShowsSoldOut || !gift.IsSoldOut));

    protected bool IsEmpty => uiGiftList is [];

    public override bool SetData()
    {
        var gifts = Gifts;
        Show(gifts);
        return gifts is not [];
    }

    public override void OnUpdate(float deltaTime)
    {
        timeElapsed += deltaTime;
        if (timeElapsed < 1) return;

        timeElapsed = 0;
        updateTime();
    }

    protected virtual void Show(List<GiftItemData> gifts) => Show([(List, gifts)]);

    protected void Show(IEnumerable<(SceneObject List, List<GiftItemData> Gifts)> groups)
    {
        uiGiftList.Clear();
        foreach (var (list, gifts) in groups)
            UIHelper.FillList(list, gifts, (node, gift) => FillItem(node.Get<UIGiftItem>(), gift));
        updateTime();
    }

    /// <summary>Shows a pack. From then on, its countdown is updated.</summary>
    protected virtual void FillItem(UIGiftItem item, GiftItemData gift)
    {
        item.Init(gift, Buy);
        uiGiftList.Add(item);
    }

    /// <summary>Called every second, and whenever packs are shown.</summary>
    protected virtual void updateTime()
    {
        foreach (var item in uiGiftList)
        {
            if (item.mData is { } gift)
                item.TextTime.Alive?.Value = UIHelper.GetFormatTime(gift.GetInvalidTime() - GameTime.Time);
        }
    }

    protected void Buy(GiftItemData gift) => GiftMgr.I.Buy(gift, isBought =>
    {
        if (isBought) OnBought(gift);
    });

    protected virtual void OnBought(GiftItemData gift) { }
}
