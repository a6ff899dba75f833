namespace UI;

public sealed class UIGiftCommerce : Component
{
    public SceneObject BtnDaily;
    public Text TextDaily;
    public ScrollArea SBarList;
}

/// <summary>A supply card with its price, or with today's reward.</summary>
public sealed class UIGiftCommerceItem : UIGiftItem
{
    public Text TextTotal, TextDailyCount;
    public SceneObject BtnDailyReward, GoDailyMask, GoDailyPrice, GoDailyReward, GoItem;
}

/// <summary>Supply cards, which give a reward every day, with the free supplies above them.</summary>
public sealed class UIGiftCommerceWidegt(SceneObject root) : UIGiftWidgetPop(root)
{
    const int FreeSupplies = 0;

    BaseBtnWidget claimButton = null!;

    protected override GiftTypeEnum Type => GiftTypeEnum.Commerce;
    protected override SceneObject List => Parts.SBarList.Content.SceneObject;

    UIGiftCommerce Parts => rootObj.Get<UIGiftCommerce>();

    static bool HasFreeSupplies => MonthCardMgr.I.CanClaim(MonthCardMgr.KindOfSupplies(FreeSupplies));

    protected override void OnInit() => claimButton = new BaseBtnWidget(Parts.BtnDaily);

    public override bool SetData()
    {
        ShowFreeSupplies();
        base.SetData();
        if (Gifts is []) Show(LaterGifts);
        return true;
    }

    void ShowFreeSupplies()
    {
        claimButton.SetBtnClickCallBack(
            () => MonthCardMgr.I.ClaimSupplies(FreeSupplies), unless: () => HasFreeSupplies ? null : "Supplies_tomorrow");
        Parts.TextDaily.Value = LocalizationMgr.Get(HasFreeSupplies ? "Supplies_today_text" : "Supplies_tomorrow");
        Parts.BtnDaily.Get<Text>("Text").Value =
            LocalizationMgr.Get(HasFreeSupplies ? "Shop_Btn_1" : "Vip_free_reward_btn_claimed");
    }

    /// <summary>The cards of later stages. They fill the page until the first can be bought.</summary>
    static List<GiftItemData> LaterGifts =>
    [
        .. CH<CR8Gift>.RawList().Where(row => row.Type == (int)GiftTypeEnum.Commerce && row.Price > 0)
            .Select(row => new GiftItemData(new GiftInfo
            {
                id = row.Id,
                type = row.Type,
                price = row.Price,
                name = row.Name,
                desc = row.Desc,
                diamond = row.Diamond,
                param1 = row.Param1,
            })),
    ];

    protected override void FillItem(UIGiftItem item, GiftItemData gift)
    {
        base.FillItem(item, gift);
        var card = (UIGiftCommerceItem)item;
        if (CH<CR8Supply>.I(gift.GetGiftParam1()) is not { } supply || gift.DailySupply is not { } daily)
            return;

        UIItemNewUtils.SetData(card.GoItem, daily);
        card.TextTotal.Value = $"x{daily.val * supply.Time}";
        ShowState(card, gift, supply);
    }

    static void ShowState(UIGiftCommerceItem card, GiftItemData gift, CR8Supply supply)
    {
        var kind = MonthCardMgr.KindOfSupplies(supply.Id);
        bool isHeld = MonthCardMgr.I.GetHavaCard(kind);
        bool isWaiting = MonthCardMgr.I.CanClaim(kind);
        string description = isHeld ? gift.GetDesc() : gift.AppendDiamonds(gift.GetDesc());
        card.TextDesc.Alive?.Value = description + Bonus();

        bool isOffered = GiftGameData.I.GetPeriodGiftData(gift.CfgId) != null;
        var later = card.SceneObject.Get<Text>("Later");
        later.SceneObject.Active = !isOffered;
        later.Value = LocalizationMgr.Format("DIZI_37", GiftGameData.StageOf(gift.CfgId));

        card.GoDailyPrice.Active = isOffered && !isHeld;
        card.GoDailyReward.Active = isHeld;
        card.TextDailyCount.Value = $"{gift.GetBuyCount2()}/{supply.Time}";
        card.BtnDailyReward.Active = isWaiting;
        card.GoDailyMask.Active = !isWaiting;
        card.BtnDailyReward.OnClick(() => MonthCardMgr.I.ClaimSupplies(supply.Id));
    }

    /// <summary>Text with the permanent card's bonus for supply cards; empty if the player doesn't have the card.</summary>
    static string Bonus()
    {
        var lasting = CH<CR8MonthCard>.RawList().FirstOrDefault(card => card.Type == (int)MonthCardEnum.Forever);
        if (lasting is not { Buff: [var first, ..] } || !MonthCardMgr.I.GetHavaCard(MonthCardEnum.Forever))
            return "";

        var percent = CH<CR8MonthCardProperty>.I(first)!.Value / 100;
        return $"\n{LocalizationMgr.Format("Monthly_Card_Buff", percent)}";
    }
}
