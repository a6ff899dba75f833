namespace Logic;

/// <summary>The packs that bring a city skin.</summary>
public sealed class CastleGiftMgr : GiftCounter<CastleGiftMgr>
{
    protected override ShopTabEnum Tab => ShopTabEnum.Castle;

    /// <summary>The packs that can still be bought.</summary>
    public List<GiftItemData> castleGift => GiftGameData.I.ForSale(GiftTypeEnum.Skin);
}
