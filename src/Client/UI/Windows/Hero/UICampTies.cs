namespace UI;

/// <summary>The bonds between the soldiers of a camp: a ladder of steps, in sections, each worth more strength.</summary>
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

    /// <summary>A step that was new has been seen here, so the button on the level screen needs its dot no longer.</summary>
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

/// <summary>A step of the ladder.</summary>
public sealed class TiesItem : UIGridItem
{
    public SceneObject Icon_New = null!, Done = null!;
    public Text Desc = null!;

    public void InitData(CArmybondage row)
    {
        bool isDone = row.IsComplete();
        Done.Active = isDone;
        Desc.Value = LocalizationMgr.Format("Armybondage_Desc", row.Num, row.Star, row.Effect / 100f);

        // It is new once.
        Icon_New.Active = isDone && row.isNew;
        if (isDone) row.isNew = false;
    }
}

public sealed class TiesRewardData : PopupData
{
    public int HeroID;
}

/// <summary>The hero who joins whoever merges well, and the steps to her.</summary>
[Popup("CampTiesReward/UICampTiesReward")]
public sealed class UICampTiesRewardPop : HistoricPopup
{
    const int MilestonesRow = 636;

    [PopupField("Root/SkeletalRoot")] SceneObject skeletalRoot;
    [PopupField("Root/QualityBG")] Image qualityBG;
    [PopupField("Root/QualityBG/QualityIcon")] Image qualityIcon;
    [PopupField("Root/StarNode")] SceneObject starNode;
    [PopupField("Root/Title/HeroName")] Text heroName;
    [PopupField("Root/TiesRoot")] SceneObject tiesRoot;
    [PopupField("Root/Foot/Btn_Claim")] SceneObject btnClaim;
    [PopupField("Root/Foot/ClaimTip")] SceneObject claimTip;

    readonly UIHero_Voice voice = new();

    public override bool PopBackEnabled => true;

    static CampTiesMgr Ties => CampTiesMgr.I;

    CR8Hero? Hero => Data is TiesRewardData reward ? CH<CR8Hero>.I(reward.HeroID) : null;

    protected override void OnLoad()
    {
        sceneObject.Child("Root/Btn_Tip")
            .OnClick(() => PopupManager.I.ShowPanel<HeroInfoPreview>(new HeroInfoPreviewData { heroCfgId = Hero!.Id }));
        btnClaim.OnClick(Ties.RequestClaimTiesReward);
    }

    protected override void OnShown()
    {
        if (Hero is not { } hero)
        {
            Hide();
            return;
        }

        heroName.Value = LocalizationMgr.Get(hero.Name);
        HeroFigure.ShowGrade(qualityBG, qualityIcon, hero);
        HeroUtils.SetHeroStarItem(starNode, hero.StarRating);
        voice.SetHeroData(hero.Id, HeroFigure.Show(skeletalRoot, hero, hero.BustIcon), true);
        ShowSteps();
    }

    protected override void OnHidden() => voice.ClearData();

    [PopupEvent(TEventType.OnCampTieRewardChange)]
    void ShowSteps()
    {
        Ties.GetRewaedProgress_Fix(out _, out var progress);
        var steps = CH<CR8Config>.I(MilestonesRow)?.Quintuple ?? [];
        UIHelper.FillList(tiesRoot, steps.Count, (row, i) =>
        {
            var step = steps[i];
            if (progress.GetValueOrDefault(int.Parse(step.Typ)) is not [var reached, var goal]) return;

            bool isDone = reached >= goal;
            row.Get<Text>("Index").Value = $"{i + 1}";
            row.Get<Text>("Desc").Value = LocalizationMgr.Format("Armybondage_Desc_1", step.Val, step.Id, Math.Min(reached, goal), goal);
            row.Child("BG_On").Active = row.Child("Head_On").Active = isDone;
        });
        btnClaim.Active = Ties.CanHeroClaim();
        claimTip.Active = !Ties.CanHeroClaim();
    }

    [PopupEvent(TEventType.OnCampTieRewardClaim)]
    void OnClaimed() => Hide();
}
