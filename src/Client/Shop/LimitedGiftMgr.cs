namespace Logic;

/// <summary>Counts the packs that last for a week or a month.</summary>
public sealed class LimitedGiftMgr : GiftCounter<LimitedGiftMgr>
{
    protected override ShopTabEnum Tab => ShopTabEnum.Limited;
}
