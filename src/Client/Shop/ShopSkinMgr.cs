namespace Logic;

[Later("Shop")]
public sealed class ShopSkinMgr : SessionIns<ShopSkinMgr>
{
    /// <summary>Asks for the player's skins, and calls back when they have come.</summary>
    public void InitData(Action? callback)
    {
        MessageMgr.RegisterMsg<GetAllSkinAck>(this, _ => callback?.Invoke(), silentRefusal: true);
        MessageMgr.Send(new GetAllSkinReq());
    }

    public void SetInternerSkin(int skinId) { }
    public int GetSkinRedCount() => 0;
    public void OpenShopSkinPanel(ShopSkinEnum tab, int skinId) => FloatTips.FloatNotOpenYet();
    public IReadOnlyList<ShopSkinData> GetSkinDatas(ShopSkinEnum kind) => [];
    public ShopSkinData? GetSelectSkinData(ShopSkinEnum kind) => null;
    public ShopSkinData? GetEraSkinData(int era) => null;
}
