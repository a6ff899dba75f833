namespace UI;

/// <summary>Offers that are paid for with the event's tokens.</summary>
public sealed class UIActivityExchange(SceneObject root) : UIActivityModule<ActivityExchangeModule>(root)
{
    const int CellCount = 2;

    [PopupField("ScrollView")] CardList offerList;

    float lastClickTime;
    Transform? clicked;

    protected override void OnRefresh()
    {
        data.RefreshData();
        offerList.SetRows(data.ExchangeList, Fill, resetPos: false);
    }

    [PopupEvent(TEventType.RefreshAssetAck)]
    void OnAssetsChanged()
    {
        if (isShow) OnRefresh();
    }

    [PopupEvent(TEventType.ActvExchangeAck)]
    void OnActvExchangeAck(List<TypIDVal> rewards, long actId)
    {
        if (actId == ActId) UIHelper.ShowFlyEffect(rewards, clicked.Alive);
    }

    void Fill(SceneObject row, ActvExchangeCfg offer)
    {
        var cells = row.Child("Item/Reward");
        for (int cell = 0; cell < CellCount; cell++)
        {
            ShowCell(cells.Child($"left_sp_icon_item{cell + 1}"), offer.needItems.ElementAtOrDefault(cell), isPrice: true);
            ShowCell(cells.Child($"right_sp_icon_item{cell + 1}"), offer.exchangeItems.ElementAtOrDefault(cell), isPrice: false);
        }

        row.Get<Text>("Item/Desc").Value = offer.limit > 0
            ? LocalizationMgr.Format("Actv_Exchange_Num", Math.Max(0, offer.limit - offer.Cnt))
            : "";

        bool isUsedUp = offer.State == ExchangeState.OutLimit;
        var button = row.Child("Item/Button");
        button.Get<Text>("Text").Value = LocalizationMgr.Get(isUsedUp ? "Actv_Exchange_Limit" : "Actv_Exchange_Text");
        button.OnClick(() => OnExchangeOnClick(button, offer), unless: () => GetRefusal(offer));
    }

    void ShowCell(SceneObject cell, TypIDVal? goods, bool isPrice)
    {
        cell.Active = goods != null;
        if (goods == null) return;

        UIItemUtils.SetSingleReward(cell, goods);
        long owned = ActivityExchangeModule.Owned(goods);
        string count = UIStringUtils.ExchangeValue(owned);
        if (owned < goods.val) count = UIHelper.Colored(count, "bad");
        UIHelper.SetText(cell, "OwnFront", isPrice ? $"{count}/{goods.val}" : $"{goods.val}");
    }

    /// <summary>Why the offer can't be bought; null if it can. Empty for a used-up offer, since its button already says so.</summary>
    static string? GetRefusal(ActvExchangeCfg offer) => offer.State switch
    {
        ExchangeState.CanExchange when offer.exchangeItems.Any(IsRedundant) => "ERRCODE_foreverskin",
        ExchangeState.CanExchange => null,
        ExchangeState.NoExchange => "Event_exchange_lack",
        _ => "",
    };

    /// <summary>Whether the item is a temporary skin that the player already owns permanently.</summary>
    static bool IsRedundant(TypIDVal goods) =>
        CH<CItem>.I(goods.ID) is { Class: ShopBagData.SkinOnLoan } loan && ShopSkinMgr.I.IsRedundant(loan);

    void OnExchangeOnClick(SceneObject button, ActvExchangeCfg offer)
    {
        if (!UIHelper.CheckClick(ref lastClickTime)) return;

        clicked = button.Transform;
        Data.ReqActvExchange(ActId, offer.cfgID, 1);
    }
}

/// <summary>Banner of the offers. Its switch turns the event's red dot on or off.</summary>
public sealed class UIActivityExchangeBanner(SceneObject root) : UIActivityBanner(root)
{
    [PopupField("Remind")] SceneObject reminderToggle;
    [PopupField("Remind/Check")] SceneObject checkState;

    ActivityExchangeModule Offers => ActivityData.Content.Modules.OfType<ActivityExchangeModule>().Single();

    protected override void OnInit()
    {
        base.OnInit();
        reminderToggle.OnClick(Switch);
    }

    protected override void OnRefresh()
    {
        base.OnRefresh();
        checkState.Active = Offers.IsReminderOn;
    }

    void Switch()
    {
        Offers.IsReminderOn ^= true;
        checkState.Active = Offers.IsReminderOn;
        EventMgr.FireEvent(TEventType.RefreshActvRedPoint);
    }
}
