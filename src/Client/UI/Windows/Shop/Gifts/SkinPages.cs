namespace UI;

/// <summary>
/// A page with a simple list of packs. Clicking a pack shows its contents. The gift centre has no tabs for the two pages of this kind.
/// </summary>
public abstract class GiftListWidget(SceneObject root) : UIGiftWidgetPop(root)
{
    /// <summary>Packs per row on a wide page, which has room for two rows.</summary>
    const int MaxPerRow = 5, MinPerRow = 3;

    protected override bool ShowsSoldOut => false;
    protected override SceneObject List => rootObj.Get<ScrollArea>("List").Content.SceneObject;

    protected override void Show(List<GiftItemData> gifts)
    {
        base.Show(gifts);
        if (Columns.IsBroad(rootObj))
            List.Get<LayoutGroup>().Columns = gifts.Count > 2 * MinPerRow ? MaxPerRow : MinPerRow;
    }

    protected override void FillItem(UIGiftItem item, GiftItemData gift)
    {
        base.FillItem(item, gift);
        item.SceneObject.Child("Worth").Active = gift.RewardRoi > 0;
        item.SceneObject.OnClick(() => CommonGiftMgr.I.OpenCommonGiftDetail(gift, btnOpen: true));
    }
}

/// <summary>The packs of <see cref="GiftTypeEnum.Common"/>, regardless of their group.</summary>
public sealed class CommonGiftWidget(SceneObject root) : GiftListWidget(root)
{
    protected override GiftTypeEnum Type => GiftTypeEnum.Common;
}

/// <summary>Packs with a skin that can still be bought.</summary>
public sealed class SceneGiftWidget(SceneObject root) : GiftListWidget(root)
{
    protected override GiftTypeEnum Type => GiftTypeEnum.Skin;
}

/// <summary>
/// A city skin with its bonuses, and a link to the event that provides a temporary version. Once it has been bought, the next one is
/// shown. A wide page shows all skins at once, and enlarges them if there are only one or two.
/// </summary>
public sealed class CastleGiftWidget(SceneObject root) : UIGiftWidgetPop(root)
{
    /// <summary>Scale at which two of the three columns fill the page.</summary>
    const float LargeScale = 1.45f;

    protected override GiftTypeEnum Type => GiftTypeEnum.Skin;
    protected override bool ShowsSoldOut => false;
    protected override SceneObject List => rootObj.Child("Items");

    protected override void Show(List<GiftItemData> gifts)
    {
        bool isBroad = Columns.IsBroad(rootObj);
        List.Transform.LocalScale = new(isBroad && gifts.Count <= 2 ? LargeScale : 1);
        base.Show(isBroad ? gifts : [.. gifts.Take(1)]);
    }

    protected override void FillItem(UIGiftItem item, GiftItemData gift)
    {
        base.FillItem(item, gift);
        var skin = ShopSkinMgr.I.GetSkinDatas(ShopSkinEnum.externalEventSkin).FirstOrDefault(skin => skin.GetSkinGift() == gift);
        var page = item.SceneObject;
        page.Child("Worth").Active = gift.RewardRoi > 0;
        page.Child("Clock").Active = gift.HasEndTime;

        UISkinInfoWidget.ShowGains(page.Child("Gains/Owned"), page.Child("Gains/Used"), skin);

        page.Child("Event").Active = skin is { IsUsable: false } && ActivityMgr.IsRunning(gift.GetGiftParam2());
        page.Child("Event").OnClick(() => ActivityMgr.ShowFirstOpen(gift.GetGiftParam2()));
        page.Child("Picture").OnClick(() => ShopSkinMgr.I.OpenShopSkinPanel(ShopSkinEnum.externalEventSkin, skin?.id ?? 0));
        page.Child("All").OnClick(() => ShopSkinMgr.I.OpenShopSkinPanel(ShopSkinEnum.externalEraSkin, 0));
    }
}
