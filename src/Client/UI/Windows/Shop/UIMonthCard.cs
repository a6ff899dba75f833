namespace UI;

public sealed class UIMonthCardPopData : PopupData
{
    /// <summary>The card to show first.</summary>
    public MonthCardEnum cardEnum = MonthCardEnum.Common;
}

/// <summary>The cards by themselves, without the rest of the gift centre.</summary>
[Popup("Shop/UIMonthCardPop")]
public sealed class UIMonthCard : HistoricPopup
{
    [PopupField("Root/Cards")] MonthlyCardWidget cards;

    public override bool PopBackEnabled => true;

    protected override void OnLoad() => sceneObject.Child("Root/Cards").OnSwipe(cards.Turn);

    protected override void OnPreShown()
    {
        cards.Choose(((UIMonthCardPopData)InitData!).cardEnum);
        if (!cards.SetData()) Close();
    }

    [PopupEvent(TEventType.ShopModuleRefresh)]
    void OnRefresh(ShopModuleEnum module)
    {
        if (module == ShopModuleEnum.MonthCard) cards.SetData();
    }
}
