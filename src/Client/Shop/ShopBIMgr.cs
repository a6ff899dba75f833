namespace Logic;

/// <summary>Reports how the player uses the shop, if these reports are turned on.</summary>
public static class ShopBIMgr
{
    const string Main = "UIShop.Main";
    const string MonthlyPanel = "UIShop.MonthlyPanel";
    const string PopPanel = "UIShop.PopPanel";

    public static void SendOpenShopBI() => Send("MainUI.ClickShop", "MainUI", "UIShop");

    /// <summary>Reports that the window for buying a chest was opened.</summary>
    public static void SendPopPanelBI(string cfgId) => Send($"UIShop.OpenPopPanel_{cfgId}", Main, PopPanel);

    public static void SendGiftBI(string cfgId) => Send($"UIShop.ClickGift_{cfgId}", Main, "UIShop.GiftPayment");

    public static void SendShopBI(string cfgId, bool isTen)
    {
        string draw = isTen ? "TenDraw" : "Draw";
        Send($"UIShop.{draw}_{cfgId}", PopPanel, "UIShop.DrawPanel");
    }

    public static void SendOpenMonthlyCardBI() => Send("MainUI.ClickMonthlyCard", "MainUI", MonthlyPanel);

    public static void SendMonthlyCardAnimBI(bool isShown)
    {
        if (isShown)
            Send("UIShop.ShowMonthlyCard", Main, MonthlyPanel);
        else
            Send("UIShop.CloseMonthlyCard", MonthlyPanel, Main);
    }

    static void Send(string control, string from, string to)
    {
        if (BILog.IsUseShopBI) BILog.UserClick(control, from, to);
    }
}
