namespace UI;

public sealed class UIGiftFlashSale : Component
{
    public ScrollArea SBarTab;
    public SceneObject GoPage, BtnLeft, BtnRight, BtnGiftLeft, BtnGiftRight;
}

/// <summary>Template references of a page that shows its packs one at a time, with a mark for each.</summary>
public sealed class UIGiftPage : Component
{
    public SceneObject GoItem, GoTab;
}

/// <summary>
/// The flash sale. A wide page shows all packs. Otherwise, it shows one at a time, and the player switches with arrows or by swiping.
/// </summary>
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
        Parts.BtnLeft.OnEachClick(() => SwitchTab(-1));
        Parts.BtnRight.OnEachClick(() => SwitchTab(1));
        Parts.BtnGiftLeft.OnEachClick(() => ShowPack(itemIndex - 1));
        Parts.BtnGiftRight.OnEachClick(() => ShowPack(itemIndex + 1));
        Parts.GoPage.OnSwipe(step => ShowPack(itemIndex + step));
    }

    protected override void Select(int index)
    {
        if (index != mTabIndex) itemIndex = 0;
        base.Select(index);
    }

    /// <summary>Shows a tab's packs, one at a time. Once a pack is sold out, the next one takes its place.</summary>
    protected override void Show(List<GiftItemData> gifts)
    {
        shown = gifts;
        ShowPack(itemIndex < gifts.Count ? itemIndex : 0);
    }

    /// <summary>Switches to an adjacent tab, and scrolls the tab strip to it if necessary.</summary>
    void SwitchTab(int step)
    {
        Turn(step);
        UIHelper.ScrollToTab(Parts.SBarTab, mTabIndex, TabStrip.Children.Count);
    }

    bool ShowPack(int index)
    {
        // The first index is also valid if there are no packs.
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
