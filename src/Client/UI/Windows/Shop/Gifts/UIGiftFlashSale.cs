using Game.Data;

namespace UI;

public sealed class UIGiftFlashSale : Component
{
    public ScrollArea SBarTab = null!;
    public SceneObject GoPage = null!, BtnLeft = null!, BtnRight = null!, BtnGiftLeft = null!, BtnGiftRight = null!;
}

/// <summary>A page that shows one of its packs at a time, with a mark for each.</summary>
public sealed class UIGiftPage : Component
{
    public SceneObject GoItem = null!, GoTab = null!;
}

/// <summary>The flash sale: one pack at a time, turned by the arrows or by a swipe.</summary>
public sealed class UIGiftFlashSaleWidegt(SceneObject root) : UIGiftTabWidgetPop(root)
{
    const int FlashSaleTabs = 2;
    const float LeastSwipe = 60;

    List<GiftItemData> shown = [];
    int mItemIndex;
    float swipeStart;

    protected override GiftTypeEnum Type => GiftTypeEnum.Common;
    protected override int TabRow => FlashSaleTabs;
    protected override bool ShowsSoldOut => false;
    protected override SceneObject TabStrip => Parts.SBarTab.Content.SceneObject;
    protected override SceneObject List => Page.GoItem;

    UIGiftFlashSale Parts => rootObj.Get<UIGiftFlashSale>();
    UIGiftPage Page => Parts.GoPage.Children[0].Get<UIGiftPage>();

    /// <summary>Its key opens later than that of the other packs of its kind.</summary>
    public static bool IsOpen => ShopMgr.I.ParseTabInfo(FlashSaleTabs)
        .Exists(tab => GameData.I.GiftData.GetPeriodGiftDats(GiftTypeEnum.Common).Exists(gift => gift.Group == tab.id));

    protected override void OnInit()
    {
        Parts.BtnGiftLeft.OnClick(() => ShowPack(mItemIndex - 1));
        Parts.BtnGiftRight.OnClick(() => ShowPack(mItemIndex + 1));
        Parts.GoPage.AddListener(EventTriggerType.BeginDrag, (_, pointer) => swipeStart = pointer.Position.X);
        Parts.GoPage.AddListener(EventTriggerType.EndDrag, (_, pointer) => OnSwiped(pointer.Position.X - swipeStart));
    }

    protected override void Select(int index)
    {
        mItemIndex = 0;
        base.Select(index);
    }

    protected override void Show(List<GiftItemData> gifts)
    {
        shown = gifts;
        ShowPack(Math.Clamp(mItemIndex, 0, Math.Max(0, gifts.Count - 1)));
    }

    /// <summary>One swipe turns to the next pack, however long it is.</summary>
    void OnSwiped(float way)
    {
        if (Math.Abs(way) >= LeastSwipe) ShowPack(mItemIndex + (way < 0 ? 1 : -1));
    }

    void ShowPack(int index)
    {
        if (index < 0 || (index > 0 && index >= shown.Count)) return;

        mItemIndex = index;
        base.Show([.. shown.Skip(index).Take(1)]);
        UIHelper.FillList(Page.GoTab, shown.Count, func: (place, mark, _) => mark.Children[0].Active = place == index);
        Parts.BtnGiftLeft.Active = index > 0;
        Parts.BtnGiftRight.Active = index < shown.Count - 1;
    }
}
