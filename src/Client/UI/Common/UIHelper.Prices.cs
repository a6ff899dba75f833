namespace Public;

public static partial class UIHelper
{
    /// <summary>Shows how many diamonds it costs to finish immediately. The price is red if the player has too few.</summary>
    public static void ShowTimeCost(Text label, long timeLeft)
    {
        int price = SpeedUpHelper.CalcTimeCost(timeLeft);
        label.Value = $"{price}";
        ShortageColor.Show(label, !PlayerAssetsMgr.I.HasDiamonds(price));
    }

    /// <summary>Formats a price, in red if the player can't pay it. All currencies are treated as gold.</summary>
    public static string SetCostResText(PriceInfo? cost, bool showFree = false)
    {
        if (cost is null or { val: 0 }) return showFree ? LocalizationMgr.Get("LC_BUILDING_free") : "0";

        long owned = cost.typ == AssetType.Vm ? PlayerAssetsMgr.I.GetVMCount(ConfigID.VM_Gold) : PlayerAssetsMgr.I.GetRssCountByID(cost.id);
        string text = PublicFunc.FormatNumber(cost.val);
        return owned < cost.val ? Colored(text, "bad") : text;
    }

    /// <summary>Asks before spending diamonds, or offers the shop if the player has too few.</summary>
    /// <param name="spend">Runs when the player agrees, or immediately if there is nothing to ask.</param>
    public static void CostGoldToDo(
        Action spend, long costNum, string? title = null, string? content = null, bool openComfirmBtn = false,
        OpenSecondEnum openSecondEnum = OpenSecondEnum.Gold)
    {
        CostGoldToDo(Answer, costNum, title, content, openComfirmBtn, openSecondEnum);

        void Answer(bool isAgreed)
        {
            if (isAgreed) spend();
        }
    }

    /// <summary>Asks before spending diamonds, or offers the shop if the player has too few.</summary>
    /// <param name="CallBack">Called with whether the player has agreed. If so, it must send the request.</param>
    /// <param name="content">The question if the player has enough diamonds.</param>
    public static void CostGoldToDo(
        Action<bool> CallBack, long costNum, string? title = null, string? content = null, bool openComfirmBtn = false,
        OpenSecondEnum openSecondEnum = OpenSecondEnum.Gold)
    {
        if (costNum == 0)
        {
            CallBack(true);
        }
        else if (PlayerAssetsMgr.I.HasDiamonds(costNum))
        {
            if (string.IsNullOrEmpty(title)) title = LocalizationMgr.Get("Buying_Confirm_Tips_Title");
            if (string.IsNullOrEmpty(content)) content = LocalizationMgr.Format("Buying_Confirm_Tips_Content", costNum);
            OpenConfirmPop(() => CallBack(true), () => CallBack(false), title, content, openComfirmBtn, openSecondEnum);
        }
        else
        {
            OfferDiamonds(costNum, OpenShop, () => CallBack(false), openComfirmBtn);
        }

        void OpenShop()
        {
            CallBack(false);
            ShopMgr.I.OpenGiftPanel(WaysToGet.DiamondTab);
        }
    }

    /// <summary>
    /// Tells players that they don't have that many diamonds, and asks whether they want to get some. Those who have switched off such
    /// questions go shopping immediately.
    /// </summary>
    public static void OfferDiamonds(long price, Action goShopping, Action? decline, bool openComfirmBtn)
    {
        if (IsAutoConfirmed(OpenSecondEnum.Gold))
        {
            goShopping();
            return;
        }

        long owned = PlayerAssetsMgr.I.GetVMCount(ConfigID.VM_Diamond);
        string title = LocalizationMgr.Get("Buying_Confirm_NoGem_Title");
        string content = LocalizationMgr.Format("Buying_Confirm_NoGem_Content", price, owned);
        OpenConfirmPop(goShopping, decline, title, content, openComfirmBtn, OpenSecondEnum.DiamondShop, takesEnter: true);
    }
}
