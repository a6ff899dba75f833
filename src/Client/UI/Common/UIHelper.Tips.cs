namespace Public;

public static partial class UIHelper
{
    static ClickGuard lastAutoConfirm = new(float.MinValue, Vector2.Zero);

    /// <summary>Shows a toast with text that is already localized.</summary>
    public static void PopTips(string content) => FloatTips.FloatMsg(content);

    public static void PopTips(UIPopTipsData data) => UIPopTips.ShowToast(data);

    public static void UnopenTips() => PopTips(new UIPopTipsData { content = LocalizationMgr.Get("ui_toast_undone") });

    public static void ShowGoodsTips(string topTitle, string goodsBtnTitle, string goodsPath) =>
        WndMgr.Show<UIGoodsTips>(new UIGoodsTipsData { topTitle = topTitle, goodsBtnTitle = goodsBtnTitle, goodsPath = goodsPath });

    /// <summary>Shows the stages' own message box, which has one button for an action and one to close it.</summary>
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

    /// <summary>Shows a message box with an optional "Don't ask again" toggle.</summary>
    public static void ShowSecondConfirm(
        EMsgBoxType type, string title, string content, bool isOpenSecondBtn, OpenSecondEnum openSecondEnum,
        MsgBoxBtnParam? btnData1 = null, MsgBoxBtnParam? btnData2 = null, MsgCloseBtnParam? closeData = null,
        ButtonColorGroup buttonColorGroup = ButtonColorGroup.Default) =>
        UIMsgBox.Push(type, title, content, isOpenSecondBtn, openSecondEnum, btnData1, btnData2, closeData, buttonColorGroup);

    /// <summary>Shows a message box with Cancel and Confirm, and runs one of the two actions when the player answers.</summary>
    /// <param name="openComfirmBtn">
    /// Whether to offer "Don't ask again". Once the player has confirmed with that ticked, the question is confirmed without a box.
    /// </param>
    /// <param name="takesEnter">See <see cref="MsgBoxBtnParam.AcceptsEnter"/>.</param>
    public static void OpenConfirmPop(
        Action? clickCallback, Action? clickCloseCallBack = null, string title = "", string content = "", bool openComfirmBtn = false,
        OpenSecondEnum openSecondEnum = OpenSecondEnum.Gold, bool takesEnter = false)
    {
        if (openComfirmBtn && IsAutoConfirmed(openSecondEnum))
        {
            AutoConfirm(clickCallback, clickCloseCallBack);
            return;
        }

        bool confirmed = false;
        var cancel = new MsgBoxBtnParam(LocalizationMgr.Get("MENU_cancel_cap"));
        string agree = LocalizationMgr.Get("Buying_Confirm_Tips_Cap");
        var confirm = new MsgBoxBtnParam(agree, () => confirmed = true) { AcceptsEnter = takesEnter };
        var close = new MsgCloseBtnParam { func = _ => (confirmed ? clickCallback : clickCloseCallBack)?.Invoke() };
        ShowSecondConfirm(
            EMsgBoxType.two, title, content, openComfirmBtn, openSecondEnum, cancel, confirm, close, ButtonColorGroup.BlueGlod);
    }

    /// <summary>
    /// Treats the click as a confirmation. The second half of a double click cancels instead, since it would pay again, or for something
    /// else.
    /// </summary>
    static void AutoConfirm(Action? confirm, Action? cancel)
    {
        bool isMeant = lastAutoConfirm.AcceptsClicks;
        if (isMeant) lastAutoConfirm = ClickGuard.Now;
        Refusal.Agree(RunningClick.Button, () => (isMeant ? confirm : cancel)?.Invoke());
    }

    static bool IsAutoConfirmed(OpenSecondEnum question) => MaskGameData.I.SecondConfirm.GetValueOrDefault((int)question);
}
