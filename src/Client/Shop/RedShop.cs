namespace UI;

/// <summary>Some of the shop's dots come with time alone, as a chest that is free again.</summary>
public sealed class RedShop : GameEngine.RedPointListener
{
    int shown;

    public override void updateBySecond()
    {
        int dots = UIGiftPop.CountDots();
        if (dots == shown) return;

        shown = dots;
        EventMgr.FireEvent(TEventType.ShopRed, ShopTabEnum.None);
    }
}
