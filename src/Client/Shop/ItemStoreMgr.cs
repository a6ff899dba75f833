namespace Logic;

[Later("Shop")]
public sealed class ItemStoreMgr : Ins<ItemStoreMgr>
{
    public ItemStoreItem? GetItemStoreDataByItemID(int itemID) => null;
    public void SendSearchEnemy(CItem? itemCfg, int searchEnemyIndex) => FloatTips.FloatNotOpenYet();
    public void OpenGetAssetPop(GameCurrencyEnum type, int needNum = 0) => FloatTips.FloatNotOpenYet();
    public void OpenGetPropPop(CItem itemCfg, int num, int searchEnemyIndex = 0) => FloatTips.FloatNotOpenYet();
    public ItemStoreItem? GetItemStoreData(int cfgId) => null;
}
