namespace Logic;

/// <summary>The packs with heroes. They are only offered while there are no first gifts for sale.</summary>
public sealed class HeroGiftMgr : GiftCounter<HeroGiftMgr>
{
    protected override ShopTabEnum Tab => ShopTabEnum.IceBreak;

    static List<GiftItemData> Gifts => GiftGameData.I.GetPeriodGiftDats(GiftTypeEnum.HeroGift);

    /// <summary>The pack to buy next, or the last when all are bought.</summary>
    public GiftItemData? GetHeroGiftItem() => Gifts.Find(gift => !gift.IsSoldOut) ?? Gifts.LastOrDefault();

    /// <summary>Whether one of these packs is on offer.</summary>
    public bool CheckHeroGift()
    {
        if (!LSwitchMgr.I.IsFunctionOpen(SwitchConfig.SHOW_UI_SOP_HERO_GIFT) || IcebreakingMgr.I.CheckHasIceGift()) return false;

        return GiftGameData.I.ForSale(GiftTypeEnum.HeroGift) is not [];
    }

    public bool GetIsBuyHero() => Gifts.FirstOrDefault() is { } first && GiftGameData.I.CheckIsBuyHistory(first.CfgId);
}
