namespace Logic;

/// <summary>Packs that contain a skin.</summary>
public sealed class ShopSceneMgr : GiftCounter<ShopSceneMgr>
{
    protected override ShopTabEnum Tab => ShopTabEnum.SceneGift;

    /// <summary>The packs that can still be bought.</summary>
    public List<GiftItemData> GetSceneGiftData() => CastleGiftMgr.I.castleGift;

    /// <summary>Also true if there are none.</summary>
    public bool IsBuyAllSceneGift() => GetSceneGiftData() is [];
}
