namespace Logic;

[Later("Shop")]
public sealed class CommonGiftMgr : Ins<CommonGiftMgr>
{
    public void OpenCommonGiftDetail(Game.Data.GiftItemData gift, bool btnOpen) => FloatTips.FloatNotOpenYet();
}
