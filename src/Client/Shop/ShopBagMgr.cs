namespace Logic;

[Later("Shop")]
public sealed class ShopBagMgr : SessionIns<ShopBagMgr>
{
    public void Init() { }
    public void SyncRedInfo(bool isAdd) { }
    public bool CheckRedNotify(out int count)
    {
        count = 0;
        return false;
    }
    public void EnableSyncRedInfo(bool enable) { }
}
