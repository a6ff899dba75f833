namespace UI;

public sealed class UIGiftInfoPopData : PopupData
{
    public GiftItemData gift = null!;

    /// <summary>If empty, the pack's own text is used.</summary>
    public string title = "", desc = "";

    /// <summary>If set, shown instead of the pack's contents.</summary>
    public List<TypIDVal>? rewards;

    public Action? closeCallBack, buyCallBack;
}

/// <summary>Shows a pack before it is bought.</summary>
[Popup("Shop/UIGiftInfoPop")]
public sealed class UIGiftInfoPop : HistoricPopup
{
    const int Slots = 3;

    [PopupField("Root/Title/TitleText")] Text titleText;
    [PopupField("Root/Desc")] Text descText;
    [PopupField("Root/Content/Rewards")] SceneObject rewardsObj;
    [PopupField("Root/Content/ScrollView")] SkelnLoopListView loopListView;
    [PopupField("Root/Button")] BtnDescWidget btn;

    public override bool PopBackEnabled => true;

    UIGiftInfoPopData panelData => (UIGiftInfoPopData)InitData!;

    protected override void OnPreShown()
    {
        var gift = panelData.gift;
        titleText.Value = panelData.title == "" ? gift.GetName() : panelData.title;
        descText.Value = panelData.desc == "" ? gift.GetDesc() : panelData.desc;
        descText.SceneObject.Active = descText.Value != "";
        btn.SetPrice(gift);
        btn.SetBtnClickCallBack(Buy, unless: () => gift.IsSoldOut ? "Gift_dailygift_tips_01" : null);

        var rewards = panelData.rewards ?? gift.GetReward(includeFirst: true);
        bool fits = rewards.Count <= Slots;
        rewardsObj.Active = fits;
        loopListView.SceneObject.Active = !fits;
        if (fits)
            UIHelper.FillList(rewardsObj, rewards, (cell, reward) => UIItemNewUtils.SetData(cell, reward));
        else
            loopListView.SetRows(rewards, (row, reward) => UIItemNewUtils.SetData(row.Children[0], reward));
    }

    protected override void OnHidden() => panelData.closeCallBack?.Invoke();

    void Buy()
    {
        if (GiftMgr.I.CheckPay()) panelData.buyCallBack?.Invoke();
        GiftMgr.I.Buy(panelData.gift, isBought =>
        {
            if (isBought) Close();
        });
    }
}
