namespace Logic;

/// <summary>The first gifts. Each contains a hero, and they are shown one at a time.</summary>
public sealed class IcebreakingMgr : GiftCounter<IcebreakingMgr>
{
    protected override ShopTabEnum Tab => ShopTabEnum.IceBreak;

    /// <summary>Whether one of these gifts is on offer.</summary>
    public bool CheckHasIceGift() => GetIceBreakGiftData() != null;

    /// <summary>The pack to buy next.</summary>
    public GiftItemData? GetIceBreakGiftData() => GiftGameData.I.ForSale(GiftTypeEnum.Icebreaking).FirstOrDefault();

    /// <summary>Whether the player has ever bought one.</summary>
    public bool CheckIsGetIceGift() =>
        GiftGameData.I.GetPeriodGiftDats(GiftTypeEnum.Icebreaking).Exists(gift => GiftGameData.I.CheckIsBuyHistory(gift.CfgId));

    public override bool CheckRedNotify(out int redCount)
    {
        base.CheckRedNotify(out redCount);
        if (!CheckHasIceGift()) redCount = 0;
        return redCount > 0;
    }
}
