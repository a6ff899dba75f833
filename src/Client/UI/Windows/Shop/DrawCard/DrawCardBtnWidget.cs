namespace UI;

/// <summary>
/// The buttons under a draw: the exit, which presses itself after five seconds, and "again" for players who can pay for it.
/// </summary>
public sealed class DrawCardBtnWidget(SceneObject root) : UIWidgetBase(root)
{
    /// <summary>In seconds, until the exit presses itself.</summary>
    const int closeTimeConfig = 5;

    /// <summary>In milliseconds.</summary>
    const int AgainPause = 1500;

    /// <summary>The exit beside "again".</summary>
    [PopupField("Exitbtn")] BtnDescWidget exitBtn;

    /// <summary>The exit that stands alone.</summary>
    [PopupField("Exitbtn1")] BtnDescWidget exitBtn1;

    [PopupField("AgainBtn")] BtnCostTipWidget againBtn;

    Tween? closeTimer;

    /// <summary>The seconds that are left until the exit presses itself.</summary>
    int timeOffset;

    public void SetData(DrawCardBtnData? data, bool isShowAgain)
    {
        bool isOffered = isShowAgain && data != null && Offer(data);
        againBtn.SetRootVisible(isOffered);
        exitBtn.SetRootVisible(isOffered);
        exitBtn1.SetRootVisible(!isOffered);
    }

    /// <summary>Shows or hides the buttons. Showing them starts the countdown.</summary>
    public override void SetRootVisible(bool visible)
    {
        base.SetRootVisible(visible);
        Clear();
        timeOffset = closeTimeConfig;
        if (!visible) return;

        againBtn.ComeUnderPointer(); // The click that turns the last cards may not be the last one.
        FlushTime();
    }

    public override void Clear() => closeTimer?.Kill();

    protected override void OnInit()
    {
        exitBtn.SetBtnClickCallBack(OnClickExit);
        exitBtn1.SetBtnClickCallBack(OnClickExit);
        againBtn.SetClickOffsetTime(AgainPause, fastVisible: false);
    }

    static void OnClickExit() => PopupManager.I.ClosePopup<UIDrawCard>();

    /// <summary>Writes the seconds that are left on the exit, and waits for the next.</summary>
    void FlushTime()
    {
        WriteExit(LocalizationMgr.Format("Chest_reward_result_btn_01", timeOffset));
        closeTimer = rootObj.After(1, CountDown);
    }

    void CountDown()
    {
        // A player who reads what a reward is, or has opened a hero's page on it, has all the time he wants.
        bool isCovered = PopupManager.I.Top?.ClassType != typeof(UIDrawCard);
        bool isReading = isCovered || WndMgr.IsUIShow<UIBubbleTip>();
        if (!isReading) timeOffset--;

        if (timeOffset > 0)
            FlushTime();
        else
            OnClickExit();
    }

    void WriteExit(string caption)
    {
        exitBtn.SetData(caption);
        exitBtn1.SetData(caption);
    }

    /// <summary>False if the player can't pay.</summary>
    bool Offer(DrawCardBtnData data)
    {
        againBtn.SetBtnClickCallBack(() => OnClickBuy(data));
        if (data.vmData != null)
        {
            againBtn.SetDesc(LocalizationMgr.Get(data.count == 1 ? "MENU_buy_cap" : "MENU_buy_10times_cap"));
            return againBtn.SetData(data.vmData, useCounter: false);
        }

        againBtn.SetDesc(LocalizationMgr.Format(data.count == 1 ? "Menu_use_btn_001" : "Menu_use_btn_002", data.itemData?.Count));
        return againBtn.SetData(data.itemData);
    }

    void OnClickBuy(DrawCardBtnData data)
    {
        var treasures = TreasureMgr.I;
        Clear();
        WriteExit(LocalizationMgr.Get("Common_done"));
        treasures.passDrawCard = true;
        if (data.clickCallBack == null)
        {
            treasures.ShopBuy(data);
            return;
        }

        treasures.drawCardBtnData = null;
        data.clickCallBack();
    }
}
