namespace Logic;

[Later("Shop")]
public sealed class CommonGiftMgr : SessionIns<CommonGiftMgr>
{
    public void OpenCommonGiftDetail(Game.Data.GiftItemData gift, bool btnOpen) => FloatTips.FloatNotOpenYet();
}
