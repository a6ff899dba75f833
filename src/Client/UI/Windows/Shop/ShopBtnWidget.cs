namespace UI;

/// <summary>Button of an offer. Depending on its state, it shows "free", a countdown, a price or a text.</summary>
public sealed class ShopBtnWidget(SceneObject root) : UIWidgetBase(root)
{
    [PopupField("Free", mandatory: false)] BtnIconWidget? freeIconWidget;
    [PopupField("Time", mandatory: false)] TimeBtnWidget? timeBtnWidget;
    [PopupField("Money", mandatory: false)] BtnIconWidget? moneyBtnWidget;
    [PopupField("Used", mandatory: false)] BtnDescWidget? descBtnWidget;

    public void SetBtnClickCallBack(Action onClick) => rootObj.OnClick(onClick);

    public void SetFreeData()
    {
        ShowOnly(freeIconWidget);
        freeIconWidget?.SetData(LocalizationMgr.Get("Shop_Btn_1"));
    }

    /// <summary>Shows a countdown that ends at <paramref name="time"/> plus the interval.</summary>
    public void SetTimeBtnData(long time, long intervalTime, Action? timeEndCallBack = null)
    {
        ShowOnly(timeBtnWidget);
        timeBtnWidget?.SetData(time, intervalTime, null);
        timeBtnWidget?.SetTimeEndCallBack(timeEndCallBack);
    }

    /// <param name="needColor">Whether to show the price in red if the player can't afford it.</param>
    public void SetMoneyBtnData(VMData price, bool needColor = true)
    {
        ShowOnly(moneyBtnWidget);
        moneyBtnWidget?.SetData($"{price.Count}", price.DisplayKey);
        moneyBtnWidget?.ShowShortage(() => needColor && !ShopMgr.I.CheckCostEnough(price));
    }

    public void SetUsedBtnData(string text)
    {
        ShowOnly(descBtnWidget);
        descBtnWidget?.SetData(text);
    }

    public override void Clear() => timeBtnWidget?.Clear();

    void ShowOnly(UIWidgetBase? widget)
    {
        UIWidgetBase?[] widgets = [freeIconWidget, timeBtnWidget, moneyBtnWidget, descBtnWidget];
        foreach (var one in widgets) one?.SetRootVisible(one == widget);
    }
}
