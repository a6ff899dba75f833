namespace UI;

/// <summary>A list of all that is in a pack: picture, name and amount.</summary>
public sealed class GiftDetailWidget(SceneObject root) : UIWidgetBase(root)
{
    [PopupField("")] SkelnLoopListView loopListView;

    public void SetData(List<TypIDVal> rewards) => loopListView.SetRows(rewards.Count, (row, index) => Fill(row, rewards[index], "Reward", "Num"));

    internal static void Fill(SceneObject row, TypIDVal reward, string icon, string amount)
    {
        UIItemNewUtils.SetData(row.Child(icon), reward, needCount: false);
        row.Get<Text>("Desc").Value = RewardLook.Of(reward.typ, reward.ID).Name;
        row.Get<Text>(amount).Value = UIStringUtils.ExchangeCostValue(reward.val);
    }
}

/// <summary>Offers one pack of the moment, with its former price struck through.</summary>
[Popup("Shop/UILimitPopupGift")]
public sealed class UIPopGift : HistoricPopup
{
    [PopupField("Root/BG")] RawImage bg;
    [PopupField("Root/TitleBar/Title")] Text titleText;
    [PopupField("Root/TitleBar/Time")] Text timeText;
    [PopupField("Root/TitleBar/Desc")] Text descText;
    [PopupField("Root/Tip/Num")] Text percentText;
    [PopupField("Root/ScrollView")] GiftDetailWidget detailWidget;
    [PopupField("Root/BuyBtn")] SceneObject buyBtn;
    [PopupField("Root/BuyBtn/Price/Price")] Text price;
    [PopupField("Root/BuyBtn/DiscountTest")] SceneObject before;
    [PopupField("Root/BuyBtn/DiscountTest/Text")] Text beforePrice;

    public override bool PopBackEnabled => true;

    protected override void OnLoad() => sceneObject.Child("Root/CloseBtn").OnClick(() => Close());

    protected override void OnPreShown()
    {
        if (!PopGiftMgr.I.CheckPopGiftShow(out var gift))
        {
            Close();
            return;
        }

        UIHelper.SetRawImage(bg, gift.GetAssets(), "");
        titleText.Value = gift.GetName();
        descText.Value = gift.GetDesc();
        percentText.Value = gift.GetPercentDesc();
        price.Value = gift.GetPrice();
        before.Active = gift.GetPercentPrice() != "";
        beforePrice.Value = gift.GetPercentPrice();
        detailWidget.SetData(gift.GetReward(includeFirst: true));
        buyBtn.OnClick(() => GiftMgr.I.Buy(gift, isBought =>
        {
            if (isBought) Close();
        }));
        ShowTime();
        Every(1, ShowTime);

        void ShowTime()
        {
            long left = gift.GetInvalidTime() - GameTime.Time;
            timeText.Value = UIHelper.GetFormatTime(left);
            if (left <= 0) Close();
        }
    }
}
