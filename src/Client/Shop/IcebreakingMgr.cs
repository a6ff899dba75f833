namespace Logic;

/// <summary>The first gifts: each brings a hero, and the next comes when one is bought.</summary>
public sealed class IcebreakingMgr : GiftCounter<IcebreakingMgr>
{
    protected override ShopTabEnum Tab => ShopTabEnum.IceBreak;

    static List<GiftItemData> Gifts => GiftGameData.I.GetPeriodGiftDats(GiftTypeEnum.Icebreaking);

    /// <summary>Whether one is on offer.</summary>
    public bool CheckHasIceGift() => GetIceBreakGiftData() != null;

    /// <summary>The pack to buy next.</summary>
    public GiftItemData? GetIceBreakGiftData() => Gifts.Find(gift => !GiftGameData.I.CheckGiftLimitBuy(gift.CfgId));

    /// <summary>Whether the player has ever bought one.</summary>
    public bool CheckIsGetIceGift() => Gifts.Exists(gift => GiftGameData.I.CheckIsBuyHistory(gift.CfgId));

    public override bool CheckRedNotify(out int redCount)
    {
        base.CheckRedNotify(out redCount);
        if (!CheckHasIceGift()) redCount = 0;
        return redCount > 0;
    }
}
