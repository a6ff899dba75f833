namespace UI;

/// <summary>Distributes the reserve between the kinds of soldiers in a line-up. Nothing is sent until the player saves.</summary>
[Popup("Formation/UIChangeSoldier", Level = UIWidgetType.WT_Layer)]
public sealed class UIChangeSoldier : HistoricPopupLayer
{
    public sealed class CreateData : PopupData
    {
        public int TeamIndex;
    }

    [PopupField("Root/TopBar/Close")] SceneObject objBtnClose;
    [PopupField("Root/TopBar/SoldierNum/Btn")] SceneObject objBtnAddSoldier;
    [PopupField("Root/TopBar/SoldierNum/Text")] Text labSoldierNum;
    [PopupField("Root/TeamItem")] FormationItem itemTeam;
    [PopupField("Root/view/SoldierGrid")] UIGrid gridSoldier;
    [PopupField("Root/view")] LargeWhenFew size;
    [PopupField("Root/SaveInfo/BtnMax/Text")] Text labBtnMaxForce;
    [PopupField("Root/SaveInfo/BtnMax")] SceneObject objBtnMaxForce;
    [PopupField("Root/SaveInfo/BtnSave")] SceneObject objBtnSave;

    int curTeamIndex;

    /// <summary>The line-up's heroes and soldiers when the rows were last filled.</summary>
    string shownState = "";

    public override bool LFullScreen => true;

    Lineup? Lineup => LineUpGameData.I.GetLineUpDataByIndex(curTeamIndex);

    List<ChangeSoldierItem> Rows => [.. gridSoldier.MList.Select(row => row.Get<ChangeSoldierItem>())];

    /// <summary>Reserve left after the current choices. It includes soldiers removed from the line-up.</summary>
    int ReserveLeft => (int)LEvolution.I.redifNum + Rows.Sum(row => StoredOf(row.SoldierType) - row.CurValue);

    bool HasSoldiers => Rows.Exists(row => row.CurValue > 0);

    protected internal override void OnBack() => ConfirmClose();

    protected override void OnLoad()
    {
        objBtnClose.OnClick(ConfirmClose);
        objBtnAddSoldier.OnClick(Reserve.GetMore);
        objBtnMaxForce.OnClick(OnClickBtnMaxSoldier);
        objBtnSave.OnClick(OnClickBtnSave);
    }

    protected override void OnDataReady()
    {
        if (Data is CreateData data) curTeamIndex = data.TeamIndex;
    }

    protected override void OnShown() => ResetRows();

    /// <summary>Called when the player returns, for example from the barracks. Shows the chosen soldiers on the card again.</summary>
    protected override void OnBackComplete() => OnChangedSoldierNum();

    [PopupEvent(TEventType.ScreenLayoutChanged)]
    void OnScreenLayoutChanged() => size.FitRows(Rows.Count);

    /// <summary>Starts over if the line-up's heroes or soldiers have changed.</summary>
    [PopupEvent(TEventType.RefreshLineData)]
    void OnLineUpsChanged()
    {
        if (StateOf(Lineup) != shownState)
            ResetRows();
        else
            OnChangedSoldierNum();
    }

    static string StateOf(Lineup? lineup)
    {
        if (lineup == null) return "";

        string heroes = string.Join(' ', lineup.heroes.Select(hero => hero.heroID));
        string soldiers = string.Join(' ', lineup.soldiers.OrderBy(kind => kind.Key));
        return $"{heroes}; {soldiers}";
    }

    /// <summary>Resets the rows and the reserve to the saved values.</summary>
    void ResetRows()
    {
        shownState = StateOf(Lineup);
        if (Lineup is not { heroes: [_, ..] } lineup)
        {
            Hide();
            return;
        }

        itemTeam.InitData(new FormationItem.Data { Index = curTeamIndex, CallbackChangeHero = HeroSlots.Choose });
        FillRows(lineup);
        OnChangedSoldierNum();
    }

    /// <summary>Creates a row for each kind of soldier that the heroes can lead.</summary>
    void FillRows(Lineup lineup)
    {
        gridSoldier.Clear();
        var kinds = FormulaCalculate.WorthOf(lineup).Room;
        size.FitRows(kinds.Count);
        foreach (var (index, (kind, room)) in kinds.OrderBy(kind => kind.Key).Index())
        {
            gridSoldier.AddItem<ChangeSoldierItem>().InitData(new ChangeSoldierItem.Data
            {
                Index = index,
                SoldierType = kind,
                MaxValue = room,
                CurValue = StoredOf(kind),
                CheckChangeValueCallback = OnCheckChangeSoldierNum,
                ChangedValueCallback = OnChangedSoldierNum,
            });
        }
    }

    /// <summary>Limits the number requested by a row to what the reserve allows.</summary>
    int OnCheckChangeSoldierNum(int before, int requested) => Math.Min(requested, ReserveLeft + before);

    /// <summary>Updates the reserve and the line-up's card according to the player's choices.</summary>
    [PopupEvent(TEventType.UpdateProduceInfo)]
    void OnChangedSoldierNum()
    {
        labSoldierNum.Value = PublicFunc.FormatNumberThousands(ReserveLeft);
        itemTeam.SetCurSoldierNum(Chosen(), curTeamIndex);
        labBtnMaxForce.Value = LocalizationMgr.Get(HasSoldiers ? "Formation_Text_26" : "Formation_Text_16");
    }

    Dictionary<int, long> Chosen() => Rows.ToDictionary(row => row.SoldierType, row => (long)row.CurValue);

    void OnClickBtnMaxSoldier()
    {
        if (HasSoldiers)
            Rows.ForEach(row => row.SetValue(0));
        else if (ReserveLeft < 1)
            FloatTips.FloatKey("Formation_Text_32");
        else
            DistributeReserve(Rows);
    }

    /// <summary>Fills all rows. A reserve that is too small is split in proportion to their maximums; the last row gets the rest.</summary>
    void DistributeReserve(List<ChangeSoldierItem> rows)
    {
        long room = rows.Sum(row => (long)row.MaxValue);
        double share = room == 0 ? 0 : Math.Min(1, ReserveLeft / (double)room);
        foreach (var row in rows) row.SetValue((int)(share * row.MaxValue));
        if (rows is [.., _]) rows[^1].SetValue(rows[^1].MaxValue);
    }

    int StoredOf(int kind) => (int)(Lineup?.soldiers.GetValueOrDefault(kind) ?? 0);

    bool CheckChange() => Lineup != null && Rows.Exists(row => StoredOf(row.SoldierType) != row.CurValue);

    void OnClickBtnSave()
    {
        if (CheckChange())
            MessageMgr.Send(new LineupEditSoldiersReq { index = curTeamIndex, soldiers = Chosen() });
        Hide();
    }

    void ConfirmClose()
    {
        if (CheckChange())
            UnsavedLineUps.Ask(discard: Hide, save: OnClickBtnSave);
        else
            Hide();
    }
}
