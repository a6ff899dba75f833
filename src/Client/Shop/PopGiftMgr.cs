namespace Logic;

[Later("Shop")]
public sealed class PopGiftMgr : SessionIns<PopGiftMgr>
{
    public bool hasPopGift() => false;
    public bool CheckPopGiftShow(out Game.Data.GiftItemData? gift)
    {
        gift = null;
        return false;
    }
}
