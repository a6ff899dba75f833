namespace UI;

public sealed class UIMonthCardPopData : PopupData
{
    /// <summary>The card to show first; <see cref="MonthCardEnum.Ad"/> for the free gifts, if there are any.</summary>
    public MonthCardEnum cardEnum = MonthCardEnum.Common;
}

/// <summary>Shows the month card and the permanent card without the rest of the gift centre.</summary>
[Popup("Shop/UIMonthCardPop")]
public sealed class UIMonthCard : HistoricPopup
{
    [PopupField("Root/Cards")] MonthlyCardWidget cards;
    [PopupField("Root/Adverts")] MonthCardContentWidget adverts;

    public override bool PopBackEnabled => true;

    protected override void OnLoad() => cards.rootObj.OnSwipe(cards.Turn);

    protected override void OnPreShown()
    {
        var card = ((UIMonthCardPopData)InitData!).cardEnum;
        bool isFree = card == MonthCardEnum.Ad && adverts.SetData();
        adverts.SetRootVisible(isFree);
        cards.SetRootVisible(!isFree);
        if (isFree) return;

        cards.Choose(card);
        if (!cards.SetData()) Close();
    }

    protected override void OnHidden() => adverts.Clear();

    [PopupEvent(TEventType.ShopModuleRefresh)]
    void OnRefresh(ShopModuleEnum module)
    {
        if (module == ShopModuleEnum.MonthCard) cards.SetData();
        if (module == ShopModuleEnum.AdShop && adverts.rootObj.Active) adverts.SetData();
    }
}
