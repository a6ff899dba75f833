namespace UI;

/// <summary>The camp's bonds. Shows the steps of the current section, each of which makes the soldiers stronger.</summary>
[Popup("CampTies/UICampTies")]
public sealed class UICampTies : HistoricPopup
{
    [PopupField("Root/Total")] Text textTotalPower;
    [PopupField("Root/Section/Star")] Text textStar;
    [PopupField("Root/Section/Progress")] Text textProgress;
    [PopupField("Root/Section/Bar")] Slider bar;
    [PopupField("Root/TiesRoot")] UIGrid tiesRoot;
    [PopupField("Root/Foot/Btn_Next")] SceneObject btnNext;
    [PopupField("Root/Foot/Lock")] SceneObject lockState;
    [PopupField("Root/Foot/Max")] SceneObject max;

    public override bool PopBackEnabled => true;

    static CampTiesMgr Ties => CampTiesMgr.I;

    protected override void OnLoad() => btnNext.OnClick(Ties.RequestCampTiesUnlock);

    protected override void OnShown() => Refresh();

    /// <summary>Updates the red dot of the button in the level screen, since steps completed in the meantime have now been seen.</summary>
    protected override void OnHidden()
    {
        if (Ties.GetCurrentCampTie() is { } current) EventMgr.FireEvent(TEventType.OnCampTieChange, current);
    }

    [PopupEvent(TEventType.OnCampTieChange)]
    public override void Refresh()
    {
        if (Ties.GetCurrentCampTie() is not { } current || Ties.GetTieData(current.ID) is not { } row) return;

        var section = Ties.GetSectionDatas(row.Section) ?? [];
        int goal = section.LastOrDefault()?.Num ?? 0;
        int reached = Math.Min(goal, current.status);
        textTotalPower.Value = LocalizationMgr.Format("Armybondage_Effect2", row.Bonus / 100f);
        textStar.Value = LocalizationMgr.Format("Camp_ties_level", row.Star);
        textProgress.Value = $"{reached}/{goal}";
        bar.Value = goal > 0 ? (float)reached / goal : 1;

        bool isLast = Ties.IsMaxSection(row.Section);
        max.Active = isLast;
        lockState.Active = !isLast && reached < goal;
        btnNext.Active = !isLast && reached >= goal;

        tiesRoot.Clear();
        foreach (var step in section) tiesRoot.AddItem<TiesItem>().InitData(step);
    }
}

/// <summary>One of the steps.</summary>
public sealed class TiesItem : UIGridItem
{
    public SceneObject Icon_New, Done;
    public Text Desc;

    public void InitData(CArmybondage row)
    {
        bool isDone = row.IsComplete();
        Done.Active = isDone;
        Desc.Value = LocalizationMgr.Format("Armybondage_Desc", row.Num, row.Star, row.Effect / 100f);

        Icon_New.Active = isDone && row.isNew;
        if (isDone) row.isNew = false;
    }
}
