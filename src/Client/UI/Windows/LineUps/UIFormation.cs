namespace UI;

public sealed class UIFormationPop : UIWidget
{
    public SceneObject BtnClose, BtnFill, BtnGo;
}

/// <summary>The player's line-ups, with a button that fills them from the reserve.</summary>
[Popup("Formation/UIFormation", Level = UIWidgetType.WT_Layer)]
public sealed class UIFormation : HistoricPopupLayer
{
    /// <summary>Number of cards that fit side by side on a wide page. With more line-ups, narrower cards are used.</summary>
    const int LargeCardsPerRow = 3;

    [PopupField("")] UIFormationPop widget;
    [PopupField("Root/TopBar/SoldierNum/Btn")] SceneObject objBtnAddSoldier;
    [PopupField("Root/TopBar/SoldierNum/Text")] Text labSoldierNum;
    [PopupField("Root/view/TeamGrid")] UIGrid cards;
    [PopupField("Root/Columns")] UIGrid narrowCards;

    /// <summary>The grid in use. There are two, for different card sizes.</summary>
    UIGrid gridTeam = null!;

    public override bool LFullScreen => true;

    static LineUpGameData LineUps => LineUpGameData.I;

    protected override void OnLoad()
    {
        objBtnAddSoldier.OnClick(Reserve.GetMore);
        widget.BtnClose.OnClick(Hide);
        widget.BtnFill.OnClick(() => MessageMgr.Send(new LineupQuickEditSoldiersReq()), unless: () => ReasonNotToFill());
        widget.BtnGo.OnClick(OnBtnClickGotoMap);
    }

    protected override void OnShown()
    {
        OnUpdateProduceInfo();
        ShowLineUps();
    }

    /// <summary>The unlocked line-ups and, if a wide page has room for it, the next one.</summary>
    List<int> Shown()
    {
        List<int> shown = [.. LineUps.lockedList];
        if (Columns.IsBroad(sceneObject) && shown.Count < LargeCardsPerRow) shown.Add(shown.Count);
        return shown;
    }

    [PopupEvent(TEventType.ScreenLayoutChanged)]
    void ShowLineUps()
    {
        var shown = Shown();
        cards.Clear();
        narrowCards.Clear();
        gridTeam = Columns.IsBroad(sceneObject) && shown.Count > LargeCardsPerRow ? narrowCards : cards;
        gridTeam.AddItems(shown.ConvertAll(index => new FormationItem.Data
        {
            Index = index,
            CallbackEdit = OnClickEditBtn,
            CallbackChangeHero = HeroSlots.Choose,
        }));
    }

    /// <summary>Called when a line-up has changed, or when a stage has been won, which may unlock slots or a line-up.</summary>
    [PopupEvent(TEventType.GameLevelChange)]
    [PopupEvent(TEventType.RefreshLineData)]
    void OnMsgRefreshLineData()
    {
        if (gridTeam.ItemList.Count == Shown().Count)
        {
            foreach (var card in gridTeam.ItemList.OfType<FormationItem>()) card.RefreshData();
        }
        else
            ShowLineUps();
        OnUpdateProduceInfo();
    }

    [PopupEvent(TEventType.UpdateProduceInfo)]
    void OnUpdateProduceInfo() => labSoldierNum.Value = PublicFunc.FormatNumberThousands(LEvolution.I.redifNum);

    static void OnClickEditBtn(int teamIndex) =>
        PopupManager.I.ShowLayer<UIChangeSoldier>(new UIChangeSoldier.CreateData { TeamIndex = teamIndex });

    /// <summary>Text key of the reason why no soldiers can be added from the reserve; null if they can.</summary>
    static string? ReasonNotToFill()
    {
        if (LEvolution.I.redifNum < 1) return "Formation_Text_32";

        var atHome = LineUps.lockedList.Select(LineUps.GetLineUpDataByIndex).OfType<Lineup>()
            .Where(lineup => !LineUpGameData.IsAway(lineup) && FormulaCalculate.HeroesOf(lineup) is [_, ..]).ToList();
        return atHome.Exists(FormulaCalculate.HasRoom) ? null
            : atHome is [] ? "Formation_Text_30"
            : "Formation_Text_31";
    }

    void OnBtnClickGotoMap() => MainTabs.GoTo(WORLD, leaving: () =>
    {
        Hide();
        MainTabs.CloseWindows();
    });
}
