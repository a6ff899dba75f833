namespace Logic;

[Later("Shop")]
public sealed class ItemStoreMgr : SessionIns<ItemStoreMgr>
{
    public ItemStoreItem? GetItemStoreDataByItemID(int itemID) => null;
    public void SendSearchEnemy(CItem? itemCfg, int searchEnemyIndex) => FloatTips.FloatNotOpenYet();
    public void OpenGetPropPop(CItem itemCfg, int num, int searchEnemyIndex = 0) => FloatTips.FloatKey("ERRCODE_assetcountitem");

    /// <param name="needNum">What the player wants to pay, if the call comes from a price.</param>
    public void OpenGetAssetPop(GameCurrencyEnum type, int needNum = 0) => FloatTips.FloatKey(
        needNum == 0 ? "Common_not_open_yet" : type == GameCurrencyEnum.CURRENCY_DIAMOND ? "ERRCODE_assetcountgold" : "ERRCODE_assetcountcoin");

    public ItemStoreItem? GetItemStoreData(int cfgId) => null;
}
