namespace UI;

public sealed class UIEvoLvUpData : PopupData
{
    public required EvolutionData evolutionData;
}

public sealed class UIEvoLvUpPop : UIWidget
{
    public SceneObject GoSkin, GoUnlock;
    public Text TextUnlock;
}

/// <summary>Evolves a kind of soldier to its next level, once it has enough points.</summary>
[Popup("Skill/UIEvoLvUp")]
public sealed class UIEvoLvUp : HistoricPopup
{
    [PopupField("")] UIEvoLvUpPop view;
    [PopupField("Root/Content/Compare")] EvoUpInfo comparison;
    [PopupField("Root/Top/Paint")] SceneObject looks;
    [PopupField("Root/Content/Need")] SceneObject needs;
    [PopupField("Root/Content/Need/Grid")] UIGrid cost;
    [PopupField("Root/Content/Button")] BtnUpgrade button;

    /// <summary>
    /// When the window opened. Used to ignore surplus clicks from buying the last point, whose button was at the same position.
    /// </summary>
    ClickGuard came;

    public override bool PopBackEnabled => true;

    EvolutionData Kind => LEvolution.I.GetEvolutionData(((UIEvoLvUpData)Data!).evolutionData.SoldierType);

    protected override void OnShown()
    {
        came = ClickGuard.Now;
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
        ShowStep(row, Kind.GetNextMeta()!);
        ShowRequirements(row, Kind.IsEraReached);
        ShowButton(Kind.IsEraReached);
    }

    void ShowStep(CR8Evolution row, CR8Evolution next)
    {
        EvolutionUtils.ShowSoldier(looks.Get<Image>("Left/Paint"), looks.Get<Text>("Left/Text"), row);
        EvolutionUtils.ShowSoldier(looks.Get<Image>("Right/Paint"), looks.Get<Text>("Right/Text"), next);
        view.GoSkin.Active = next.SoldierPhaseIcon != row.SoldierPhaseIcon;
        comparison.InitData(row, next);
    }

    void ShowRequirements(CR8Evolution row, bool isOpen)
    {
        cost.Clear();
        foreach (var part in row.UpgradeCost)
            cost.AddItem<CommonItem>().InitData(new CommonItem.ItemData(part));

        needs.Active = !isOpen || row.UpgradeCost is not [];
        cost.SceneObject.Active = isOpen;
        view.GoUnlock.Active = !isOpen;
        if (!isOpen)
            view.TextUnlock.Value = LocalizationMgr.Format("Soldier_Advance_Unlocktips", CChapterReward.EraName(row.UnlockLevel));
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
        if (!came.AcceptsClicks) return;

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
