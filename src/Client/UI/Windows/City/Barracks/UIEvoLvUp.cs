namespace UI;

public sealed class UIEvoLvUpData : PopupData
{
    public required EvolutionData evolutionData;
}

public sealed class UIEvoLvUpPop : UIWidget
{
    public SceneObject GoSkin = null!, GoUnlock = null!;
    public Text TextUnlock = null!;
}

/// <summary>The step of a kind to its next level, once its points are full.</summary>
[Popup("Skill/UIEvoLvUp")]
public sealed class UIEvoLvUp : HistoricPopup
{
    [PopupField("")] UIEvoLvUpPop view;
    [PopupField("Root/Content/Compare")] EvoUpInfo comparison;
    [PopupField("Root/Top/Paint")] SceneObject looks;
    [PopupField("Root/Content/Need")] SceneObject needs;
    [PopupField("Root/Content/Need/Grid")] UIGrid cost;
    [PopupField("Root/Content/Button")] BtnUpgrade button;

    /// <summary>The last point is bought with a click at the same place.</summary>
    Arrival came;

    public override bool PopBackEnabled => true;

    EvolutionData Kind => LEvolution.I.GetEvolutionData(((UIEvoLvUpData)Data!).evolutionData.SoldierType);

    protected override void OnShown()
    {
        came = Arrival.Now;
        Refresh();
    }

    [PopupEvent(TEventType.RefreshAssetAck)]
    [PopupEvent(TEventType.UpdateEvoInfoNtf)]
    public override void Refresh()
    {
        if (!Kind.ReadyToEvolute)
        {
            var growing = Kind;
            Hide();
            if (growing.CanToUp)
                PopupManager.I.ShowDialog<UIEvoDetail>(new UIEvoDetailData { EvolutionData = growing });
            return;
        }

        var row = Kind.ConfigData!;
        var next = Kind.GetNextMeta()!;
        EvolutionUtils.ShowLook(looks.Get<Image>("Left/Paint"), looks.Get<Text>("Left/Text"), row);
        EvolutionUtils.ShowLook(looks.Get<Image>("Right/Paint"), looks.Get<Text>("Right/Text"), next);
        view.GoSkin.Active = next.SoldierPhaseIcon != row.SoldierPhaseIcon;
        comparison.InitData(row, next);
        cost.Clear();
        foreach (var part in row.UpgradeCost)
            cost.AddItem<CommonItem>().InitData(new CommonItem.ItemData(part));

        bool isOpen = Kind.IsEraReached;
        needs.Active = !isOpen || row.UpgradeCost is not [];
        cost.SceneObject.Active = isOpen;
        view.GoUnlock.Active = !isOpen;
        if (!isOpen)
            view.TextUnlock.Value = LocalizationMgr.Format("Soldier_Advance_Unlocktips", CChapterReward.EraName(row.UnlockLevel));
        ShowButton(isOpen);
    }

    void ShowButton(bool isOpen)
    {
        if (!isOpen)
            button.InitData(LocalizationMgr.Get("Quest_Go_Btn"), BtnColor.Blue, GoToEras);
        else if (Kind.CostEnoughToEvoLvUp != "")
            button.InitData(LocalizationMgr.Get("Quick_Access_Btn1"), BtnColor.Blue, Evolve);
        else
            button.InitData(LocalizationMgr.Get("Tech_Evolution"), BtnColor.Yellow, Evolve);
    }

    void Evolve()
    {
        if (!came.HearsClicks) return;

        var kind = Kind;
        Hide();
        if (kind.CostEnoughToEvoLvUp == "")
            LEvolution.I.ReqEvoLvSoldier(kind.SoldierType);
        else
            kind.ToEvoUpGoGetRss();
    }

    void GoToEras()
    {
        Hide();
        PopupManager.I.ClosePopup<UIEvo>();
        TaskUtils.JumpToEra(UIEra.eEraWidgetType.Era);
    }
}
