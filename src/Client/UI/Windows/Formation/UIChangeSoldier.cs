using Game.Data;

namespace UI;

/// <summary>Shares the reserve out among the soldier kinds of one line-up. Nothing is sent before the player saves.</summary>
[Popup("Formation/UIChangeSoldier", Level = UIWidgetType.WT_Layer)]
public sealed class UIChangeSoldier : HistoricPopupLayer
{
    public sealed class CreateData : PopupData
    {
        public int TeamIndex;
    }

    [PopupField("Root/TopBar/Close")] SceneObject m_ObjBtnClose;
    [PopupField("Root/TopBar/SoldierNum/Btn")] SceneObject m_ObjBtnAddSoldier;
    [PopupField("Root/TopBar/SoldierNum/Text")] Text m_LabSoldierNum;
    [PopupField("Root/TeamItem")] FormationItem m_ItemTeam;
    [PopupField("Root/view/SoldierGrid")] UIGrid m_GridSoldier;
    [PopupField("Root/SaveInfo/BtnMax/Text")] Text m_LabBtnMaxForce;
    [PopupField("Root/SaveInfo/BtnMax")] SceneObject m_ObjBtnMaxForce;
    [PopupField("Root/SaveInfo/BtnSave")] SceneObject m_ObjBtnSave;

    int m_CurTeamIndex;

    /// <summary>What the rows have left of the reserve.</summary>
    int m_CurRedifNum;

    /// <summary>The whole reserve, as it was last told.</summary>
    int knownReserve;

    /// <summary>The line-up's heroes and soldiers from which the rows were filled.</summary>
    string shownState = "";

    public override bool LFullScreen => true;

    Lineup? Lineup => LineUpGameData.I.GetLineUpDataByIndex(m_CurTeamIndex);

    List<ChangeSoldierItem> Rows => [.. m_GridSoldier.MList.Select(row => row.Get<ChangeSoldierItem>())];

    bool HasSoldiers => Rows.Exists(row => row.CurValue > 0);

    protected override void OnLoad()
    {
        m_ObjBtnClose.OnClick(AskAndClose);
        m_ObjBtnAddSoldier.OnClick(Reserve.GetMore);
        m_ObjBtnMaxForce.OnClick(OnClickBtnMaxSoldier);
        m_ObjBtnSave.OnClick(OnClickBtnSave);
    }

    protected override void OnDataReady()
    {
        if (Data is CreateData data) m_CurTeamIndex = data.TeamIndex;
    }

    protected override void OnShown() => StartAnew();

    /// <summary>Soldiers are trained all the time. What the player has chosen meanwhile stays.</summary>
    [PopupEvent(TEventType.UpdateProduceInfo)]
    void OnReserveChanged()
    {
        m_CurRedifNum += (int)LEvolution.I.redifNum - knownReserve;
        knownReserve = (int)LEvolution.I.redifNum;
        OnChangedSoldierNum();
    }

    [PopupEvent(TEventType.RefreshLineData)]
    void OnLineUpsChanged()
    {
        if (StateOf(Lineup) != shownState) StartAnew();
    }

    static string StateOf(Lineup? lineup) => lineup == null
        ? ""
        : $"{string.Join(' ', lineup.heroes.Select(hero => hero.heroID))}; {string.Join(' ', lineup.soldiers.OrderBy(kind => kind.Key))}";

    /// <summary>The rows begin again at what is stored, and so does the reserve above them.</summary>
    void StartAnew()
    {
        shownState = StateOf(Lineup);
        if (Lineup is not { heroes: [_, ..] } lineup)
        {
            Hide();
            return;
        }

        m_CurRedifNum = knownReserve = (int)LEvolution.I.redifNum;
        m_ItemTeam.InitData(new FormationItem.Data { Index = m_CurTeamIndex, CallbackChangeHero = HeroPlaces.Choose });
        m_GridSoldier.Clear();
        foreach (var (index, (kind, room)) in FormulaCalculate.WorthOf(lineup).Room.OrderBy(kind => kind.Key).Index())
        {
            m_GridSoldier.AddItem<ChangeSoldierItem>().InitData(new ChangeSoldierItem.Data
            {
                Index = index,
                SoldierType = kind,
                MaxValue = room,
                CurValue = lineup.soldiers.GetValueOrDefault(kind),
                CheckChangeValueCallback = OnCheckChangeSoldierNum,
                ChangedValueCallback = OnChangedSoldierNum,
            });
        }
        OnChangedSoldierNum();
    }

    /// <summary>No row takes more than the reserve has.</summary>
    int OnCheckChangeSoldierNum(int before, int wanted)
    {
        int taken = Math.Min(wanted, m_CurRedifNum + before);
        m_CurRedifNum += before - taken;
        return taken;
    }

    void OnChangedSoldierNum()
    {
        m_LabSoldierNum.Value = PublicFunc.FormatNumberThousands(m_CurRedifNum);
        m_ItemTeam.SetCurSoldierNum(Chosen(), m_CurTeamIndex);
        m_LabBtnMaxForce.Value = LocalizationMgr.Get(HasSoldiers ? "Formation_Text_26" : "Formation_Text_16");
    }

    Dictionary<int, long> Chosen() => Rows.ToDictionary(row => row.SoldierType, row => (long)row.CurValue);

    /// <summary>A reserve that is too small is shared out in proportion; the last row takes what is left over.</summary>
    void OnClickBtnMaxSoldier()
    {
        var rows = Rows;
        if (HasSoldiers)
        {
            foreach (var row in rows) row.SetValue(0);
            return;
        }
        if (m_CurRedifNum < 1)
        {
            FloatTips.FloatKey("Formation_Text_32");
            return;
        }

        long room = rows.Sum(row => (long)row.MaxValue);
        double share = room == 0 ? 0 : Math.Min(1, m_CurRedifNum / (double)room);
        foreach (var row in rows) row.SetValue((int)(share * row.MaxValue));
        if (rows is [.., _]) rows[^1].SetValue(rows[^1].MaxValue);
    }

    bool CheckChange()
    {
        var stored = Lineup?.soldiers;
        return stored != null && Rows.Exists(row => stored.GetValueOrDefault(row.SoldierType) != row.CurValue);
    }

    void OnClickBtnSave()
    {
        if (CheckChange()) MessageMgr.Send(new LineupEditSoldiersReq { index = m_CurTeamIndex, soldiers = Chosen() });
        Hide();
    }

    void AskAndClose()
    {
        if (CheckChange())
            UIMsgBox.Push(
                EMsgBoxType.two_nc, "", LocalizationMgr.Get("Formation_Text_18"), new(LocalizationMgr.Get("LC_MENU_cancel_cap"), Hide),
                new(LocalizationMgr.Get("LC_MENU_confirm_cap"), OnClickBtnSave));
        else
            Hide();
    }
}
