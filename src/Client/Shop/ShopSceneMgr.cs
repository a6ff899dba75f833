namespace Logic;

/// <summary>The packs that bring a new look, for the page that shows them as large cards.</summary>
public sealed class ShopSceneMgr : GiftCounter<ShopSceneMgr>
{
    protected override ShopTabEnum Tab => ShopTabEnum.SceneGift;

    /// <summary>The packs that can still be bought.</summary>
    public List<GiftItemData> GetSceneGiftData() => CastleGiftMgr.I.castleGift;

    /// <summary>True as well when there are none.</summary>
    public bool IsBuyAllSceneGift() => GetSceneGiftData() is [];
}
