namespace UI;

/// <summary>What the button "again" repeats: a purchase for <see cref="vmData"/>, or the use of <see cref="itemData"/>.</summary>
public sealed class DrawCardBtnData
{
    /// <summary>The row of <see cref="CR8Shop"/>.</summary>
    public int cfgId;

    public long shopServerId;
    public VMData? vmData;
    public ItemData? itemData;

    /// <summary>Draws in one repeat.</summary>
    public int count;

    /// <summary>Takes the place of the purchase.</summary>
    public Action? clickCallBack;
}

/// <summary>The buttons under a draw: the exit, which presses itself after five seconds, and "again" for who can pay for it.</summary>
public sealed class DrawCardBtnWidget(SceneObject root) : UIWidgetBase(root)
{
    const int CloseSeconds = 5, AgainPause = 1500;

    [PopupField("Exitbtn/UniformText/txt1")] Text exitLabel;

    readonly BtnCostTipWidget againBtn = new(root.Child("AgainBtn"));

    /// <summary>Shows the buttons and starts the countdown.</summary>
    public void SetData(DrawCardBtnData? again)
    {
        Clear();
        rootObj.Active = true;
        againBtn.SetRootVisible(again != null && Offer(again));
        CountDown(CloseSeconds);
    }

    public override void Clear()
    {
        Tween.KillAll(rootObj);
        rootObj.Active = false;
    }

    protected override void OnInit() => rootObj.Child("Exitbtn").OnClick(Exit);

    static void Exit() => PopupManager.I.ClosePopup<UIDrawCard>();

    void CountDown(int seconds)
    {
        exitLabel.Value = LocalizationMgr.Format("Chest_reward_result_btn_01", seconds);
        rootObj.After(1, seconds > 1 ? () => CountDown(seconds - 1) : Exit);
    }

    /// <summary>False if the player can't pay.</summary>
    bool Offer(DrawCardBtnData again)
    {
        againBtn.SetBtnClickCallBack(() => Repeat(again));
        againBtn.SetClickOffsetTime(AgainPause, fastVisible: false);
        if (again.vmData != null)
        {
            againBtn.SetDesc(LocalizationMgr.Get(again.count == 1 ? "MENU_buy_cap" : "MENU_buy_10times_cap"));
            return againBtn.SetData(again.vmData, useCounter: false);
        }

        againBtn.SetDesc(LocalizationMgr.Format(again.count == 1 ? "Menu_use_btn_001" : "Menu_use_btn_002", again.itemData?.Count));
        return againBtn.SetData(again.itemData);
    }

    void Repeat(DrawCardBtnData again)
    {
        var treasures = TreasureMgr.I;
        Tween.KillAll(rootObj);
        exitLabel.Value = LocalizationMgr.Get("Common_done");
        treasures.passDrawCard = true;
        if (again.clickCallBack == null)
        {
            treasures.ShopBuy(again);
            return;
        }

        treasures.drawCardBtnData = null;
        again.clickCallBack();
    }
}
