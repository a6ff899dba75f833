namespace Logic;

/// <summary>Packs that contain a city skin.</summary>
public sealed class CastleGiftMgr : GiftCounter<CastleGiftMgr>
{
    protected override ShopTabEnum Tab => ShopTabEnum.Castle;

    /// <summary>The packs that can still be bought.</summary>
    public List<GiftItemData> castleGift => GiftGameData.I.ForSale(GiftTypeEnum.Skin);
}
