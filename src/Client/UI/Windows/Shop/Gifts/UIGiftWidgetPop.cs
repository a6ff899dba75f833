namespace UI;

/// <summary>A page of the gift centre that lists the packs of one kind, and sells them.</summary>
public abstract class UIGiftWidgetPop(SceneObject root) : UIWidgetBase(root)
{
    readonly List<UIGiftItem> uiGiftList = [];

    float timeElapsed;

    protected abstract GiftTypeEnum Type { get; }

    /// <summary>Holds the packs; its first child is the pattern for all.</summary>
    protected abstract SceneObject List { get; }

    /// <summary>False where a pack that can't be bought any more goes.</summary>
    protected virtual bool ShowsSoldOut => true;

    /// <summary>The packs of the page. What costs nothing has a button of its own.</summary>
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

    /// <summary>Shows a pack, and has its clock run from then on.</summary>
    protected virtual void FillItem(UIGiftItem item, GiftItemData gift)
    {
        item.Init(gift, Buy);
        uiGiftList.Add(item);
    }

    /// <summary>Runs once a second.</summary>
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
