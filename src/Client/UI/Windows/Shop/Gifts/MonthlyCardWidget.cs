namespace UI;

public sealed class UIGiftMonthCard : UIGiftPopupWidget
{
    public SceneObject GoTab, GoPage;
}

/// <summary>A card with its benefits, and a button to buy it, to claim today's reward or to renew it.</summary>
public sealed class UIMonthCardItem : UIGiftItem
{
    public SceneObject BtnTip, GoReward, BtnReward, BtnRecharge;
    public ScrollArea SBarTip;
    public Text TextDay;
}

/// <summary>The month card and the permanent card.</summary>
public sealed class MonthlyCardWidget(SceneObject root) : UIGiftTabWidgetPop(root)
{
    const int CardTabs = 5;
    const float LineSeconds = .05f;

    protected override GiftTypeEnum Type => GiftTypeEnum.MonthCard;
    protected override int TabRow => CardTabs;
    protected override SceneObject TabStrip => Parts.GoTab;
    protected override SceneObject List => Parts.GoPage;

    UIGiftMonthCard Parts => rootObj.Get<UIGiftMonthCard>();

    /// <summary>Selects the card that the next call of <see cref="UIGiftTabWidgetPop.SetData"/> shows.</summary>
    public void Choose(MonthCardEnum card) => mTabIndex = card == MonthCardEnum.Forever ? 1 : 0;

    protected override void FillItem(UIGiftItem item, GiftItemData gift)
    {
        base.FillItem(item, gift);
        if (CH<CR8MonthCard>.I(gift.GetGiftParam1()) is not { } row) return;

        var card = (UIMonthCardItem)item;
        UIHelper.FillList(card.GoReward, row.PerksDesc.Count, (perk, index) => ShowPerk(row, index, perk));
        ShowText(card, row);
        card.BtnTip.OnClick(() => ToggleText(card, row));

        var kind = (MonthCardEnum)row.Type;
        card.TextDay.Value = DaysLeft(kind, row, gift);
        card.BtnReward.OnClick(() => MonthCardMgr.I.GetCardReward(row.Id));
        ShowRenewal(card, gift);
        ShowButton(card, kind);
    }

    void ShowRenewal(UIMonthCardItem card, GiftItemData gift)
    {
        card.BtnRecharge.OnClick(() => Buy(gift));
        var renewal = card.BtnRecharge.Get<Text>("Text");
        renewal.Value = UIHelper.Pair(LocalizationMgr.Get("Gift_monthcard_renew"), gift.GetPrice());
        ShortageColor.Show(renewal, () => gift.IsTooExpensive);
    }

    /// <summary>Shows a benefit. Clicking it shows the full name.</summary>
    static void ShowPerk(CR8MonthCard row, int index, SceneObject perk)
    {
        string name = LocalizationMgr.Get(row.PerksDesc[index]);
        string value = LocalizationMgr.Get(row.ValueDesc.ElementAtOrDefault(index)) ?? "";
        UIHelper.SetQualityPaper(perk.Get<Image>("Quality"), row.Quality.ElementAtOrDefault(index));
        UIHelper.SetImage(perk.Get<Image>("Icon"), row.Icon[index]);
        perk.Get<Text>("Words/Name").Value = name;
        perk.Get<Text>("Words/Value").Value = value;
        perk.Child("Words/Value").Active = value != "";
        perk.OnClick(() => UIBubbleTipsMgr.I.ShowTip("", name, 0, perk.Transform));
    }

    /// <summary>Fills the text version of the benefits. The icons are shown first.</summary>
    static void ShowText(UIMonthCardItem card, CR8MonthCard row)
    {
        card.GoReward.Active = true;
        card.SBarTip.SceneObject.Active = false;
        UIHelper.FillList(card.SBarTip.Content.SceneObject, row.BubbleDesc, (line, key) =>
            line.Get<Text>().Value = LocalizationMgr.Get(key) ?? "");
    }

    /// <summary>Switches between the benefits' icons and their text.</summary>
    static void ToggleText(UIMonthCardItem card, CR8MonthCard row)
    {
        bool showsText = card.GoReward.Active;
        card.GoReward.Active = !showsText;
        card.SBarTip.SceneObject.Active = showsText;
        if (showsText) ShowOneByOne([.. card.SBarTip.Content.SceneObject.Children.Take(row.BubbleDesc.Count)]);
    }

    static void ShowOneByOne(IReadOnlyList<SceneObject> lines)
    {
        foreach (var (index, line) in lines.Index())
        {
            line.Active = false;
            line.Parent!.After(LineSeconds * index, () => line.Active = true);
        }
    }

    static void ShowButton(UIMonthCardItem card, MonthCardEnum kind)
    {
        bool isWaiting = MonthCardMgr.I.CanClaim(kind);
        int days = MonthCardMgr.I.GetMonthCardLeftDay(kind);
        bool canRenew = kind == MonthCardEnum.Common && days > 0 && days <= MetaConfig.Monthly_Card_Renew_Limit;
        card.BtnReward.Active = isWaiting;
        card.BtnRecharge.Active = canRenew && !isWaiting;
        card.BtnBuy!.Active = !isWaiting && !canRenew;
    }

    /// <summary>
    /// Text about the days left, or the card's description if there isn't a whole day left. After a renewal, there can be more days left
    /// than a single card lasts.
    /// </summary>
    string DaysLeft(MonthCardEnum kind, CR8MonthCard row, GiftItemData gift)
    {
        int days = MonthCardMgr.I.GetMonthCardLeftDay(kind);
        return days == 0 ? gift.AppendDiamonds(gift.GetDesc())
            : days > row.Time ? LocalizationMgr.Format("Gift_monthcard_time_left", days)
            : LocalizationMgr.Format(TabOf(gift)?.info ?? "", days, row.Time);
    }
}
