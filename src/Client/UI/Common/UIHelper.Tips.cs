namespace Public;

public static partial class UIHelper
{
    public enum ButtonJumpType { unknow, horde_home_self, send_mail, horde_shop_purchase }

    /// <summary>The last confirmation without a box.</summary>
    static Arrival confirmedUnasked = new(float.MinValue, Vector2.Zero);

    /// <summary>Shows a toast, with a text that is localized already.</summary>
    public static void PopTips(string content) => FloatTips.FloatMsg(content);

    public static void PopTips(UIPopTipsData data) => UIPopTips.Tell(data);

    public static void UnopenTips() => PopTips(new UIPopTipsData { content = LocalizationMgr.Get("ui_toast_undone") });

    public static void ShowGoodsTips(string topTitle, string goodsBtnTitle, string goodsPath) =>
        WndMgr.Show<UIGoodsTips>(new UIGoodsTipsData { topTitle = topTitle, goodsBtnTitle = goodsBtnTitle, goodsPath = goodsPath });

    /// <summary>Shows the formation game's box with one button.</summary>
    public static void ShowMsgBox(
        string content, string topTitle, string clickTitle, Action? clickBtnCallBack = null, Action? clickBack = null,
        UIMsgBoxsData? paramData = null) => WndMgr.Show<UIMsgBoxs>(new UIMsgBoxsData
        {
            topTitle = topTitle,
            content = content,
            goodsBtnTitle = clickTitle,
            clickGoodBtnCallBack = clickBtnCallBack,
            cliclCallBack = clickBack,
            isCountingDown = paramData?.isCountingDown == true,
        });

    /// <summary>The mark that says that the game waits for the network.</summary>
    public static void Loading(bool show) => ReconnectManager.I.ShowNetReconnectMark(show);

    public static void ShowMsgBox(
        EMsgBoxType type, string title, string content, MsgBoxBtnParam? btnData1 = null, MsgBoxBtnParam? btnData2 = null,
        ButtonColorGroup buttonColorGroup = ButtonColorGroup.Default) =>
            UIMsgBox.Push(type, title, content, btnData1, btnData2, buttonColorGroup);

    public static void ShowMsgBox(
        EMsgBoxType type, string title, string content, string btnName1, string btnName2 = "", Action<object?>? btn1CallBack = null,
        Action<object?>? btn2CallBack = null, object? data1 = null, object? data2 = null, Action<object?>? closeCallBack = null) =>
        ShowSecondConfirm(
            type, title, content, isOpenSecondBtn: false, OpenSecondEnum.Gold, new(btnName1) { func = btn1CallBack, param = data1 },
            new(btnName2) { func = btn2CallBack, param = data2 }, new() { func = closeCallBack });

    /// <summary>Shows a box that can offer "Don't ask again".</summary>
    public static void ShowSecondConfirm(
        EMsgBoxType type, string title, string content, bool isOpenSecondBtn, OpenSecondEnum openSecondEnum,
        MsgBoxBtnParam? btnData1 = null, MsgBoxBtnParam? btnData2 = null, MsgCloseBtnParam? closeData = null,
        ButtonColorGroup buttonColorGroup = ButtonColorGroup.Default) =>
        UIMsgBox.Push(type, title, content, isOpenSecondBtn, openSecondEnum, btnData1, btnData2, closeData, buttonColorGroup);

    /// <summary>Asks Cancel or Confirm, and runs one of the two actions, once.</summary>
    /// <param name="openComfirmBtn">Offers "Don't ask again"; who has ticked that for this question confirms without a box.</param>
    /// <param name="takesEnter">See <see cref="MsgBoxBtnParam.TakesEnter"/>.</param>
    public static void OpenConfirmPop(
        Action? clickCallback, Action? clickCloseCallBack = null, string title = "", string content = "", bool openComfirmBtn = false,
        OpenSecondEnum openSecondEnum = OpenSecondEnum.Gold, bool takesEnter = false)
    {
        if (openComfirmBtn && IsNeverAsked(openSecondEnum))
        {
            ConfirmUnasked(clickCallback, clickCloseCallBack);
            return;
        }

        bool confirmed = false;
        var cancel = new MsgBoxBtnParam(LocalizationMgr.Get("MENU_cancel_cap"));
        string agree = LocalizationMgr.Get("Buying_Confirm_Tips_Cap");
        var confirm = new MsgBoxBtnParam(agree, () => confirmed = true) { TakesEnter = takesEnter };
        var close = new MsgCloseBtnParam { func = _ => (confirmed ? clickCallback : clickCloseCallBack)?.Invoke() };
        ShowSecondConfirm(
            EMsgBoxType.two, title, content, openComfirmBtn, openSecondEnum, cancel, confirm, close, ButtonColorGroup.BlueGlod);
    }

    /// <summary>Takes the click for a yes, but not the second half of a double click, which would pay again, or for another thing.</summary>
    static void ConfirmUnasked(Action? confirm, Action? cancel)
    {
        bool isMeant = confirmedUnasked.HearsClicks;
        if (isMeant) confirmedUnasked = Arrival.Now;
        Refusal.Agree(RunningClick.Button, () => (isMeant ? confirm : cancel)?.Invoke());
    }

    /// <summary>What ending a wait at once costs in diamonds, red while they are too few.</summary>
    public static void ShowTimeCost(Text label, long timeLeft)
    {
        int price = SpeedUpHelper.CalcTimeCost(timeLeft);
        label.Value = $"{price}";
        LackColor.Show(label, !PlayerAssetsMgr.I.HasDiamonds(price));
    }

    /// <summary>Asks before diamonds are spent, or offers the shop when they are too few.</summary>
    /// <param name="spend">Sends the request. It only runs when the player has agreed.</param>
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

    /// <summary>Asks before diamonds are spent, or offers the shop when they are too few.</summary>
    /// <param name="CallBack">Hears whether the player has agreed, and then sends the request.</param>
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
            OfferDiamonds(costNum, GoShopping, () => CallBack(false), openComfirmBtn, title, content);
        }

        void GoShopping()
        {
            CallBack(false);
            ShopMgr.I.OpenGiftPanel(WaysToGet.DiamondTab);
        }
    }

    /// <summary>
    /// Says that the player can't pay so many diamonds, and asks whether he wants to get some. Who is never asked about diamonds is
    /// led there at once.
    /// </summary>
    public static void OfferDiamonds(
        long price, Action goShopping, Action? decline, bool openComfirmBtn, string? title = null, string? content = null)
    {
        if (IsNeverAsked(OpenSecondEnum.Gold))
        {
            goShopping();
            return;
        }

        if (string.IsNullOrEmpty(title)) title = LocalizationMgr.Get("Buying_Confirm_NoGem_Title");
        if (string.IsNullOrEmpty(content))
        {
            long owned = PlayerAssetsMgr.I.GetVMCount(ConfigID.VM_Diamond);
            content = LocalizationMgr.Format("Buying_Confirm_NoGem_Content", price, owned);
        }

        OpenConfirmPop(goShopping, decline, title, content, openComfirmBtn, OpenSecondEnum.DiamondShop, takesEnter: true);
    }

    /// <summary>A price, red when the player can't pay it. Every currency counts as gold here.</summary>
    public static string SetCostResText(PriceInfo? cost, bool showFree = false)
    {
        if (cost is null or { val: 0 }) return showFree ? LocalizationMgr.Get("LC_BUILDING_free") : "0";

        long owned = cost.typ == AssetType.Vm ? PlayerAssetsMgr.I.GetVMCount(ConfigID.VM_Gold) : PlayerAssetsMgr.I.GetRssCountByID(cost.id);
        string text = PublicFunc.FormatNumber(cost.val);
        return owned < cost.val ? Colored(text, "bad") : text;
    }

    /// <summary>An index, each as likely as its weight; -1 when all weights are 0.</summary>
    public static int RandomByWeight(IReadOnlyList<int> weights)
    {
        int sum = weights.Sum();
        if (sum <= 0) return -1;

        int left = PseudoRandom.Range(0, sum);
        int index = 0;
        while (left >= weights[index])
        {
            left -= weights[index];
            index++;
        }

        return index;
    }

    public static void BtnJumpHandler(string jumpType) =>
        BtnJumpHandler(Enum.TryParse(jumpType, out ButtonJumpType known) ? known : default);

    /// <summary>Opens the window that a button leads to. Only the mail has one.</summary>
    public static void BtnJumpHandler(ButtonJumpType jumpType)
    {
        if (jumpType == ButtonJumpType.send_mail)
            PopupManager.I.ShowPanel<UIWriteMail>(new UIWriteMailData());
    }

    /// <summary>True when nothing but the main screen is open.</summary>
    public static bool CheckUIOpenCountExceptUIMain() =>
        PopupManager.I.FindPopupCountExceptType(null) == 0 && WndMgr.FindPopupCountExceptType<UIMainPopup>() == 0;

    /// <summary>Nothing is open over it, and no hand points at anything there: the moment for what can wait.</summary>
    public static bool IsMainScreenFree => !UIGuid.HaveWakeGuid() && CheckUIOpenCountExceptUIMain();

    static bool IsNeverAsked(OpenSecondEnum question) => MaskGameData.I.SecondConfirm.GetValueOrDefault((int)question);
}
