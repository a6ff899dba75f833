using Game.Sprite.Fight;

namespace UI;

/// <summary>
/// Compares the soldiers on the merge field and the leaders of the line-ups with what the stage requires. Whichever is weaker comes first.
/// Only the console opens this window.
/// </summary>
[Popup("MainCity/UIPowerUpgrade")]
public sealed class UIPowerUpgrade : HistoricPopup
{
    const int StagesPerRow = 10;
    const int LastSoldierRow = 280;
    const int SoldierSlots = 6;

    [PopupField("Root/Grid/SoldierUp")] Progress soldierUpgradeObj;
    [PopupField("Root/Grid/HeroUp")] Progress heroUpgradeObj;

    public override bool PopBackEnabled => true;

    static int Stage => LevelGameData.I.CurrGameLevel;

    protected override void OnLoad()
    {
        sceneObject.Child("Root/Grid/Button").OnClick(GoOn);
        heroUpgradeObj.rootObj.Child("Button").OnClick(GoToHeroes);
    }

    protected override void OnShown() => Refresh();

    [PopupEvent(TEventType.RefreshHeroData)]
    public override void Refresh()
    {
        float soldiers = SoldierProgress();
        float heroes = HeroProgress();
        bool areSoldiersWeaker = soldiers <= heroes;
        soldierUpgradeObj.Show(soldiers, isWeakest: areSoldiersWeaker);
        heroUpgradeObj.Show(heroes, isWeakest: !areSoldiersWeaker);

        var weaker = areSoldiersWeaker ? soldierUpgradeObj : heroUpgradeObj;
        weaker.rootObj.SiblingIndex = 0;
    }

    static float SoldierProgress()
    {
        var soldiers = MapGameData.I.MapTowerInfo.GetAllSoldier();
        if (soldiers is [] || RowOf(Math.Min(Stage / StagesPerRow, LastSoldierRow)) is not { } row) return 0;

        float level = soldiers.Sum(soldier => soldier.Level) / (float)SoldierSlots;
        return Math.Min(1, level / ExpectedSoldierLevel(row));
    }

    /// <summary>Soldier level expected at the current stage. It rises by a fraction with each stage.</summary>
    static float ExpectedSoldierLevel(CR8PowerStage row)
    {
        // The first number is subtracted twice: from the stage, and from the level itself.
        int offset = row.CfgID[0];
        int stagesPerLevel = row.CfgID[1];
        return row.SoldierLv + (Stage - offset) / (float)stagesPerLevel - offset;
    }

    static float HeroProgress()
    {
        var heroes = HeroGameData.I.GetInBattleHeros();
        if (heroes is [] || RowOf(Math.Min(Stage / StagesPerRow, MetaConfig.MaxPowerStage)) is not { } row)
            return 0;

        return Math.Min(1, (float)heroes.Average(hero => hero.Level) / row.HeroLv);
    }

    static CR8PowerStage? RowOf(int id)
    {
        var row = CH<CR8PowerStage>.I(id);
        if (row == null) D.Error("CR8PowerStage is null");
        return row;
    }

    void GoOn()
    {
        Close();
        FightManager.I.StartLevelFight();
    }

    void GoToHeroes()
    {
        GoOn();
        MainTabs.Switch(HERO);
    }

    /// <summary>Bar for soldiers or heroes with the percentage of what the stage requires.</summary>
    sealed class Progress(SceneObject root) : UIWidgetBase(root)
    {
        [PopupField("Slider")] Slider bar;
        [PopupField("Slider/fill")] Image fill;
        [PopupField("Num")] Text percent;
        [PopupField("Success")] SceneObject weakestMark;

        public void Show(float progress, bool isWeakest)
        {
            bar.Value = progress;
            percent.Value = $"{(int)(progress * 100)}%";
            weakestMark.Active = isWeakest;
            Theme.Recolor(fill, progress switch { < .3f => "red", < .8f => "gold", _ => "moss" });
        }
    }
}
