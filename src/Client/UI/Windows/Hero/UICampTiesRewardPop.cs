namespace UI;

public sealed class TiesRewardData : PopupData
{
    public int HeroID;
}

/// <summary>The hero who is the reward for merging, and the milestones on the way to them.</summary>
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
        voice.SetHeroData(hero.Id, HeroFigure.Show(skeletalRoot, hero, hero.BustIcon), autoPlay: true);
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
            row.Child("Head_On").Active = isDone;
            row.Child("BG_On").Active = isDone;
        });

        bool canClaim = Ties.CanHeroClaim();
        btnClaim.Active = canClaim;
        claimTip.Active = !canClaim;
    }

    [PopupEvent(TEventType.OnCampTieRewardClaim)]
    void OnClaimed() => Hide();
}
