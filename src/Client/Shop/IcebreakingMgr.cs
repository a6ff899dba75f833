using Game.Data;

namespace Logic;

/// <summary>The first gifts: each brings a hero, and the next comes when one is bought.</summary>
public sealed class IcebreakingMgr : GiftCounter<IcebreakingMgr>
{
    protected override ShopTabEnum Tab => ShopTabEnum.IceBreak;

    static List<GiftItemData> Gifts => GameData.I.GiftData.GetPeriodGiftDats(GiftTypeEnum.Icebreaking);

    /// <summary>Whether one is on offer.</summary>
    public bool CheckHasIceGift() => GetIceBreakGiftData() != null;

    /// <summary>The one to buy next.</summary>
    public GiftItemData? GetIceBreakGiftData() => Gifts.Find(gift => !GameData.I.GiftData.CheckGiftLimitBuy(gift.CfgId));

    /// <summary>Whether the player has ever bought one.</summary>
    public bool CheckIsGetIceGift() => Gifts.Exists(gift => GameData.I.GiftData.CheckIsBuyHistory(gift.CfgId));

    public override bool CheckRedNotify(out int redCount)
    {
        base.CheckRedNotify(out redCount);
        if (!CheckHasIceGift()) redCount = 0;
        return redCount > 0;
    }
}
