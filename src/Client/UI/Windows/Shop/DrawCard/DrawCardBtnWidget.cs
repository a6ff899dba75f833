namespace UI;

/// <summary>
/// Buttons below a draw: one to exit, which is triggered automatically after five seconds, and one to draw again, if the player can pay.
/// </summary>
public sealed class DrawCardBtnWidget(SceneObject root) : UIWidgetBase(root)
{
    /// <summary>Seconds until the exit is triggered automatically.</summary>
    const int closeTimeConfig = 5;

    /// <summary>Minimum time between two draws, in milliseconds.</summary>
    const int RepeatDelay = 1500;

    /// <summary>The exit button if "again" is shown beside it.</summary>
    [PopupField("Exitbtn")] BtnDescWidget exitBtn;

    /// <summary>The exit button if it is the only one.</summary>
    [PopupField("Exitbtn1")] BtnDescWidget exitBtn1;

    [PopupField("AgainBtn")] BtnCostTipWidget againBtn;

    Tween? closeTimer;

    /// <summary>Seconds left until the exit is triggered automatically.</summary>
    int secondsLeft;

    public void SetData(DrawCardBtnData? data, bool isShowAgain)
    {
        bool isOffered = isShowAgain && data != null && SetUpAgainButton(data);
        againBtn.SetRootVisible(isOffered);
        exitBtn.SetRootVisible(isOffered);
        exitBtn1.SetRootVisible(!isOffered);
    }

    /// <summary>Shows or hides the buttons. Showing them starts the countdown.</summary>
    public override void SetRootVisible(bool visible)
    {
        base.SetRootVisible(visible);
        Clear();
        secondsLeft = closeTimeConfig;
        if (!visible) return;

        againBtn.IgnoreStrayClicks(); // Ignore surplus clicks from revealing the last cards.
        FlushTime();
    }

    public override void Clear() => closeTimer?.Kill();

    protected override void OnInit()
    {
        exitBtn.SetBtnClickCallBack(OnClickExit);
        exitBtn1.SetBtnClickCallBack(OnClickExit);
        againBtn.SetClickOffsetTime(RepeatDelay, fastVisible: false);
    }

    static void OnClickExit() => PopupManager.I.ClosePopup<UIDrawCard>();

    /// <summary>Shows the seconds left on the exit button, and waits for the next one.</summary>
    void FlushTime()
    {
        SetExitCaption(LocalizationMgr.Format("Chest_reward_result_btn_01", secondsLeft));
        closeTimer = rootObj.After(1, CountDown);
    }

    void CountDown()
    {
        // Pause the countdown while the player is reading a reward's tooltip or has another window open.
        bool isCovered = PopupManager.I.Top?.ClassType != typeof(UIDrawCard);
        bool isReading = isCovered || WndMgr.IsUIShow<UIBubbleTip>();
        if (!isReading) secondsLeft--;

        if (secondsLeft > 0)
            FlushTime();
        else
            OnClickExit();
    }

    void SetExitCaption(string caption)
    {
        exitBtn.SetData(caption);
        exitBtn1.SetData(caption);
    }

    /// <summary>Sets up the "again" button. Returns false if the player can't pay.</summary>
    bool SetUpAgainButton(DrawCardBtnData data)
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
        SetExitCaption(LocalizationMgr.Get("Common_done"));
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
