namespace UI;

/// <summary>Some of the shop's dots come with time alone, as a chest that is free again.</summary>
public sealed class RedShop : GameEngine.RedPointListener
{
    const int SecondsBetweenLooks = 10;

    int shown, seconds;

    public override void updateBySecond()
    {
        if (seconds++ % SecondsBetweenLooks != 0) return;

        int dots = GiftTabs.CountDots();
        if (dots == shown) return;

        shown = dots;
        EventMgr.FireEvent(TEventType.ShopRed, ShopTabEnum.None);
    }
}
