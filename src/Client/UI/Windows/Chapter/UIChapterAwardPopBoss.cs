namespace UI;

public sealed class UIChapterAwardPopBossData : PopupData
{
    public int bossHeroId, levelId;
}

/// <summary>The boss of a stage, and the rewards for defeating them.</summary>
[Popup("GameChapter/FTE_boss_strike")]
public sealed class UIChapterAwardPopBoss : HistoricPopup
{
    [PopupField("Root/Content/TitleText")] Text title;
    [PopupField("Root/Content/Boss_skeletal")] SceneObject stand;
    [PopupField("Root/Content/text")] Text description;
    [PopupField("Root/Content/Award_bg")] SceneObject prizes;
    [PopupField("Root/Content/Award_bg/scroll")] ScrollArea strip;
    [PopupField("Root/Content/Award_bg/scroll/mask/Content")] SceneObject cells;

    readonly UIHero_Voice voice = new();

    public override bool PopBackEnabled => true;

    UIChapterAwardPopBossData Boss => (UIChapterAwardPopBossData)Data!;

    protected override void OnLoad()
    {
        sceneObject.Child("Root/Content/Boss_tips").OnClick(ShowDetails);
        sceneObject.Child("Root/Content/HeroClick").OnClick(voice.OnHeroTouch);
    }

    protected override void OnShown()
    {
        var hero = CH<CR8Hero>.I(Boss.bossHeroId);
        bool isBeaten = Boss.levelId < Game.Data.LevelGameData.I.CurrGameLevel;
        title.Value = LocalizationMgr.Get(isBeaten ? hero?.Name ?? "" : "Chapter_boss");
        description.Value = isBeaten ? LocalizationMgr.Get("Chapter_boss_beaten") : LocalizationMgr.Format("Custom_13", Boss.levelId);
        voice.SetHeroData(Boss.bossHeroId, HeroFigure.Show(stand, hero, hero?.BustIcon), autoPlay: true);

        // The rewards are paid only once.
        prizes.Active = !isBeaten;
        var rewards = CH<CLevel>.I(Boss.levelId)?.Award ?? [];
        UIHelper.FillList(cells, rewards, (cell, reward) => UIItemNewUtils.SetData(cell, reward));

        // If the list scrolls, start with the first reward.
        strip.Normalized = Vector2.UnitY;
    }

    protected override void OnHidden() => voice.ClearData();

    void ShowDetails() => PopupManager.I.ShowPanel<HeroInfoPreview>(new HeroInfoPreviewData { heroCfgId = Boss.bossHeroId });
}
