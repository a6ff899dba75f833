namespace Logic;

[Later("Shop")]
public sealed class StoreAssetsMgr : SessionIns<StoreAssetsMgr>
{
    public void Init() { }
}
