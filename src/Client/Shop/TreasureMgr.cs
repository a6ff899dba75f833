namespace Logic;

[Later("Shop")]
public sealed class TreasureMgr : Ins<TreasureMgr>
{
    /// <summary>The draw was started with "Draw again", and goes straight to the list.</summary>
    public bool passDrawCard;

    public void ShopBuy(DrawCardBtnData data) => FloatTips.FloatNotOpenYet();
    public int typeIndex;
    public Action? useOpenCallBack, useHideCallBack;
    public void SyncRedInfo() { }
    public void ShopUsed(int cfgId, long id, int count) { }
    public bool CheckUIMainTreasure(out int cfgId, out long id, out int useCount, out int index)
    {
        (cfgId, id, useCount, index) = (0, 0, 0, 0);
        return false;
    }
    public List<ShopItemData>? GetShopDataByType(ShopTypeEnum type) => null;
}
