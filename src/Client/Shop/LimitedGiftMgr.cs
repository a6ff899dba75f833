namespace Logic;

/// <summary>Counts the new packs with a weekly or monthly limit.</summary>
public sealed class LimitedGiftMgr : GiftCounter<LimitedGiftMgr>
{
    protected override ShopTabEnum Tab => ShopTabEnum.Limited;
}
