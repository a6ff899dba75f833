namespace Logic;

[Later("Shop")]
public sealed class StoreAssetsMgr : Ins<StoreAssetsMgr>
{
    public void Init() { }
    public void UnInit() { }
}
