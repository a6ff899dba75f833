namespace Logic;

[Later("Shop")]
public sealed class TreasureMgr : Ins<TreasureMgr>
{
    /// <summary>The draw was started with "Draw again", and goes straight to the list.</summary>
    public bool passDrawCard;

    public void ShopBuy(DrawCardBtnData data) => FloatTips.FloatNotOpenYet();
}
