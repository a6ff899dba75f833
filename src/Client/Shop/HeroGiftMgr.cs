namespace Logic;

/// <summary>The heroes' packs, which follow when all first gifts are bought.</summary>
public sealed class HeroGiftMgr : GiftCounter<HeroGiftMgr>
{
    protected override ShopTabEnum Tab => ShopTabEnum.IceBreak;

    static List<GiftItemData> Gifts => GiftGameData.I.GetPeriodGiftDats(GiftTypeEnum.HeroGift);

    /// <summary>The pack to buy next, or the last when all are bought.</summary>
    public GiftItemData? GetHeroGiftItem() => Gifts.Find(gift => !GiftGameData.I.CheckGiftLimitBuy(gift.CfgId)) ?? Gifts.LastOrDefault();

    public bool CheckHeroGift() => !IcebreakingMgr.I.CheckHasIceGift() && LSwitchMgr.I.IsFunctionOpen(SwitchConfig.SHOW_UI_SOP_HERO_GIFT)
        && Gifts.Exists(gift => !GiftGameData.I.CheckGiftLimitBuy(gift.CfgId));

    public bool GetIsBuyHero() => Gifts.FirstOrDefault() is { } first && GiftGameData.I.CheckIsBuyHistory(first.CfgId);
}
