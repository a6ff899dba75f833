namespace UI;

public sealed class UIGiftFlashSale : Component
{
    public ScrollArea SBarTab;
    public SceneObject GoPage, BtnLeft, BtnRight, BtnGiftLeft, BtnGiftRight;
}

/// <summary>A page that shows one of its packs at a time, with a mark for each.</summary>
public sealed class UIGiftPage : Component
{
    public SceneObject GoItem, GoTab;
}

/// <summary>The flash sale: one pack at a time, turned by the arrows or by a swipe.</summary>
public sealed class UIGiftFlashSaleWidegt(SceneObject root) : UIGiftTabWidgetPop(root)
{
    List<GiftItemData> shown = [];
    int itemIndex;

    protected override GiftTypeEnum Type => GiftTypeEnum.Common;
    protected override int TabRow => GiftTabs.FlashSaleRow;
    protected override bool ShowsSoldOut => false;
    protected override SceneObject TabStrip => Parts.SBarTab.Content.SceneObject;
    protected override SceneObject List => Page.GoItem;

    UIGiftFlashSale Parts => rootObj.Get<UIGiftFlashSale>();
    UIGiftPage Page => Parts.GoPage.Children[0].Get<UIGiftPage>();

    protected override void OnInit()
    {
        Parts.BtnLeft.OnEachClick(() => TurnTab(-1));
        Parts.BtnRight.OnEachClick(() => TurnTab(1));
        Parts.BtnGiftLeft.OnEachClick(() => ShowPack(itemIndex - 1));
        Parts.BtnGiftRight.OnEachClick(() => ShowPack(itemIndex + 1));
        Parts.GoPage.OnSwipe(step => ShowPack(itemIndex + step));
    }

    protected override void Select(int index)
    {
        if (index != mTabIndex) itemIndex = 0;
        base.Select(index);
    }

    /// <summary>Shows the packs of a tab, one at a time. The next one takes the place of a pack that was bought.</summary>
    protected override void Show(List<GiftItemData> gifts)
    {
        shown = gifts;
        ShowPack(itemIndex < gifts.Count ? itemIndex : 0);
    }

    /// <summary>Turns to a neighbouring tab. The strip follows, since there may be more tabs than it has room for.</summary>
    void TurnTab(int step)
    {
        Turn(step);
        UIHelper.ScrollToTab(Parts.SBarTab, mTabIndex, TabStrip.Children.Count);
    }

    bool ShowPack(int index)
    {
        // The first place is shown without a pack, too.
        bool isPlace = index == 0 || (index > 0 && index < shown.Count);
        if (Columns.IsBroad(rootObj) || !isPlace) return false;

        itemIndex = index;
        base.Show([.. shown.Skip(index).Take(1)]);
        UIHelper.FillList(Page.GoTab, shown.Count, (mark, place) => mark.Children[0].Active = place == index);
        Parts.BtnGiftLeft.Active = index > 0;
        Parts.BtnGiftRight.Active = index < shown.Count - 1;
        return true;
    }
}
