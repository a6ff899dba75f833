namespace UI;

public sealed class EvoOpenData : PopupData
{
    public UIEvo.eEvoType OpenTab;
}

/// <summary>The barracks. One page trains reserve soldiers in batches, the other shows the evolution of each kind of soldier.</summary>
[Popup("Skill/UIEvo", Level = UIWidgetType.WT_Layer)]
public sealed class UIEvo : HistoricPopupLayer
{
    public enum eEvoType { None, Train, Evo }

    const string EvolutionKey = "City_Barrack";

    /// <summary>Number of the food page in the resource window.</summary>
    const int FoodPage = 2;

    /// <summary>Soldier types in the list's order: archers, surgeons, fire throwers, shieldbearers.</summary>
    static readonly int[] kinds = [1, 3, 2, 4];

    [PopupField("Root")] TrainingPage training;
    [PopupField("Root/Tab/tabs/tab1")] SkelnTab trainTab;
    [PopupField("Root/Tab/tabs/tab2")] SkelnTab evolutionTab;
    [PopupField("Root/Tab/tabs/tab2/Touch")] SceneObject evolutionLock;
    [PopupField("Root/Tab/tabs/tab2/RedIcon")] SceneObject evolutionDot;
    [PopupField("Root/SoldierGrid")] UIGrid soldierGrid;
    [PopupField("Root/Closed")] SceneObject closed;
    [PopupField("Root/Top/TopResource")] TopResourceWidget resources;
    [PopupField("Root/Top/TopResource/food")] SceneObject food;

    public override bool LFullScreen => true;

    protected override void OnLoad()
    {
        sceneObject.Child("Root/Tab/helpBtn1").OnClick(() => ShowHelp("Barrack_Conscription_desc_2"));
        sceneObject.Child("Root/Tab/helpBtn2").OnClick(() => PopupManager.I.ShowPanel<UITechSoldierTip>());
        foreach (var cover in new[] { evolutionLock, closed })
            cover.OnClick(() => MenuOepnUtils.CheckFuncOpenState(EvolutionKey, isShowFalseTips: true));
        food.OnClick(() => PopupManager.I.ShowPanel<UIMainResourceView>(new UIMainResourcePopData { pageIndex = FoodPage }));
    }

    protected override void OnShown()
    {
        ShowLock();
        bool wantsEvolution = (Data as EvoOpenData)?.OpenTab == eEvoType.Evo;
        var tab = wantsEvolution && !closed.Active ? evolutionTab : trainTab;
        tab.On = true;

        resources.SetData();
        Refresh();
    }

    protected override void OnHidden() => resources.Clear();

    void ShowLock()
    {
        bool isClosed = !MenuOepnUtils.CheckFuncOpenState(EvolutionKey);
        evolutionLock.Active = isClosed;
        closed.Active = isClosed;
        closed.Get<Text>("Text").Value = MenuOepnUtils.GetUnlockHint(EvolutionKey);
    }

    [PopupEvent(TEventType.UpdateTech)]
    [PopupEvent(TEventType.UpdateAllTechList)]
    [PopupEvent(TEventType.GameLevelChange)]
    [PopupEvent(TEventType.RefreshAssetAck)]
    [PopupEvent(TEventType.UpdateEvoInfoNtf)]
    [PopupEvent(TEventType.UpdateProduceInfo)]
    public override void Refresh()
    {
        ShowLock();
        food.Get<Text>("Layout/Text").Value = UIStringUtils.ExchangeValue(PlayerAssetsMgr.I.GetVMCount(ConfigID.VM_Corn));
        ListKinds();
    }

    void ListKinds()
    {
        soldierGrid.Clear();
        foreach (int kind in kinds)
        {
            var card = soldierGrid.AddItem<EvolutionItem>();
            card.SceneObject.Name = $"{kind}"; // Guides look the card up by this name.
            card.Show(LEvolution.I.GetEvolutionData(kind));
        }

        new RedWidget(evolutionDot).SetData(kinds.Select(LEvolution.I.GetEvolutionData).Any(CityRedDots.CanUpgrade));
    }

    static void ShowHelp(string key) =>
        UIMsgBox.Push(EMsgBoxType.one_nc, "", LocalizationMgr.Get(key), new(LocalizationMgr.Get("MENU_confirm_cap")));
}
