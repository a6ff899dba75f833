namespace UI;

/// <summary>
/// Turns a node into a button with one action. Replaces the node's click handler, and rejects clicks that are too close together.
/// </summary>
public class BaseBtnWidget : UIWidgetBase
{
    const long DefaultClickInterval = 200;

    protected EventTriggerListener? clickListen;
    protected ButtonScale? buttonScale;
    protected Image? btnImg;
    protected Button? button;
    protected RedWidget? redWidget;
    protected Action<object[]>? clickCallBack;
    protected object[] param = [];

    /// <summary>Server time from which the next click is accepted.</summary>
    long nextClickTime;

    /// <summary>Minimum time between two clicks, in milliseconds.</summary>
    long clickInterval = DefaultClickInterval;

    bool clickFastVisible = true;

    /// <summary>When the button appeared under the pointer; see <see cref="IgnoreStrayClicks"/>.</summary>
    ClickGuard came;

    public BaseBtnWidget(SceneObject? root) : base(root) => BindButton();

    /// <summary>If false, clicks go to the node that contains this one.</summary>
    protected virtual bool AcceptsClicks => clickCallBack != null;

    public virtual void SetBtnClickCallBack(Action<object[]>? clickCallBack, bool isEnable = true, params object[] paramList)
    {
        this.clickCallBack = clickCallBack;
        if (!AcceptsClicks)
            clickListen.Alive?.onClick = null;
        else if (clickListen != null)
            clickListen.onClick ??= OnClickBtn;
        param = paramList;
        SetButtonScale(isEnable);
    }

    /// <param name="unless">Returns why the button can't be used now, or null if it can.</param>
    public void SetBtnClickCallBack(Action onClick, bool isEnable = true, Func<Reason?>? unless = null)
    {
        SetBtnClickCallBack(_ => onClick(), isEnable, []);
        if (clickListen != null) Refusal.Set(clickListen.SceneObject, unless);
    }

    /// <summary>Sets the minimum time between two clicks, in milliseconds, and whether a click that is too early shows a toast.</summary>
    public void SetClickOffsetTime(long clickOffsetTime = DefaultClickInterval, bool fastVisible = true)
    {
        clickInterval = clickOffsetTime;
        clickFastVisible = fastVisible;
    }

    /// <summary>Call this when a button that costs something appears where the player may still be clicking something else.</summary>
    public void IgnoreStrayClicks() => came = ClickGuard.Now;

    public void SetClickFastTip(bool visible = false) => clickFastVisible = visible;

    /// <summary>A disabled button is grey and takes no clicks.</summary>
    public void SetButtonScale(bool isEnable)
    {
        if (buttonScale != null && buttonScale.interactable != isEnable)
        {
            buttonScale.SetGrey(!isEnable);
            buttonScale.interactable = isEnable;
        }

        button.Alive?.Interactable = isEnable;
    }

    public void SetBtnImg(int diaplayKey) => UIHelper.SetImage(btnImg, diaplayKey, "Common", asyncMode: false);

    public void SetRedData(bool showRed) => redWidget?.SetData(showRed);

    public void UnRegisterClick()
    {
        clickListen.Alive?.onClick = null;
        button.Alive?.Clicked = null;
    }

    /// <summary>Runs the action, like a click.</summary>
    public void Press() => OnClick();

    public override void Clear() => nextClickTime = 0;

    public override void ResetObjData() => BindButton();

    protected virtual void OnClick() => clickCallBack?.Invoke(param);

    protected void OnClickBtn(SceneObject go, PointerData? data)
    {
        if (!came.AcceptsAnswers) return;

        if (GameTime.Time >= nextClickTime)
        {
            nextClickTime = GameTime.Time + clickInterval;
            OnClick();
        }
        else if (clickFastVisible)
        {
            FloatTips.FloatKey("Shop_item_shop_tips_03");
        }
    }

    void BindButton()
    {
        bool isTouchedItself = GetComponent<EventTriggerListener>("") != null || GetComponent<ButtonScale>("") != null;
        string touched = isTouchedItself ? "" : "ClickContent";
        clickListen = GetComponent<EventTriggerListener>(touched);
        clickListen.Alive?.onClick = AcceptsClicks ? OnClickBtn : null;
        buttonScale = GetComponent<ButtonScale>(touched);
        button = FindFirst<Button>("", "ClickContent");
        if (clickListen == null) button.Alive?.Clicked = () => OnClickBtn(button!.SceneObject, null);
        btnImg = GetComponent<Image>("");
        redWidget = new(GetChild("Red"));
    }
}
