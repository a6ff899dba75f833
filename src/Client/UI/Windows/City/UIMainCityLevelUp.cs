namespace UI;

public sealed class UIMainCityLevelUpData : PopupData
{
    /// <summary>Castle level at which the window closes automatically; 0 for none.</summary>
    public int needlevel;

    /// <summary>Maximum merge level of soldiers at which the window closes automatically; 0 for none.</summary>
    public int needComposelevel;
}

/// <summary>Upgrades the castle. Shows its look, and the benefits and price of the next level.</summary>
[Popup("MainCity/UIMainCityLevelUp", Level = UIWidgetType.WT_Layer)]
public sealed class UIMainCityLevelUp : HistoricPopupLayer
{
    const int StagesTarget = 2003;

    [PopupField("Root/TitleText")] Text title;
    [PopupText("Root/Top/Text", "City_Castle_tips")] Text caption;
    [PopupField("Root/Top/Skins/commonSkin/Icon")] Image picture;
    [PopupField("Root/Level/RaisLevel")] CastleBenefit mergeLevel;
    [PopupField("Root/Level/TrainingLevel")] CastleBenefit trainingLevel;
    [PopupField("Root/Level/Bonus")] CastleBenefit bonus;
    [PopupField("Root/Reward/Grid")] UIGrid costs;
    [PopupField("Root/Reward/Time")] SceneObject wait;
    [PopupField("Root/Reward/Time/Text")] Text waitText;
    [PopupField("Root/Reward/lock")] SceneObject lockNote;
    [PopupField("Root/Reward/lock/Text")] Text lockText;
    [PopupField("Root/Reward/MaxLvIcon")] SceneObject lastLevelNote;
    [PopupField("Root/Button")] BtnUpgrade button;
    [PopupField("Root/effect")] SceneObject effect;

    public override EPopPanelType PopPanelType { get; set; } = EPopPanelType.FullScreen;

    public override bool LFullScreen => true;

    public override bool PopBackEnabled => true;

    /// <summary>Number of levels that the window is ahead of the server while the button is held.</summary>
    int ahead;

    /// <summary>The player's items after paying for those levels.</summary>
    Dictionary<int, ItemData> items = [];

    /// <summary>The same for currencies.</summary>
    List<Asset> currencies = [];

    static Dizi.Game.Data.BuildingTechInfo Castle => Research.Castle;

    /// <summary>
    /// Opens the window for another one that requires the given castle level. At that level, it closes and returns to the other window.
    /// </summary>
    public static void OpenForLevel(int level) =>
        PopupManager.I.ShowLayer<UIMainCityLevelUp>(new UIMainCityLevelUpData { needlevel = level });

    protected override void OnShown()
    {
        effect.Active = false;
        Every(1, ShowButton);
        Refresh();
    }

    [PopupEvent(TEventType.RefreshAssetAck)]
    [PopupEvent(TEventType.UpdateTech)]
    [PopupEvent(TEventType.UpdateAllTechList)]
    [PopupEvent(TEventType.GameLevelChange)]
    public override void Refresh()
    {
        if (button.IsHeld) return;

        ahead = 0;
        PlayerAssetsMgr.I.GetCurAssetAndItem(out items, out currencies);
        UIHelper.SetCastle(picture);
        ShowLevel();
        ShowButton();
    }

    void ShowLevel()
    {
        int level = Castle.CurLevel + ahead;
        var now = Castle.GetCfg(level)!;
        var next = Castle.GetCfg(level + 1);
        title.Value = $"{LocalizationMgr.Get("Skill_title_Level")}{level} {Castle.Name}";
        bonus.Show(Research.CastleBonus(level), next == null ? null : Research.CastleBonus(level + 1));
        mergeLevel.Show($"{now.MergeLv}", next == null ? null : $"{next.MergeLv}");
        trainingLevel.Show($"{now.TrainLv}", next == null ? null : $"{next.TrainLv}");
        ShowRequirements(now, isLast: next == null);
    }

    /// <summary>Shows the requirements of the next level: either a stage that must be reached, or the price and time.</summary>
    void ShowRequirements(CR8Tech now, bool isLast)
    {
        bool isLocked = !isLast && LevelGameData.I.CurrGameLevel < now.Limit;
        lastLevelNote.Active = isLast;
        lockNote.Active = isLocked;
        lockText.Value = LocalizationMgr.Format("Build_Seat_Desc_15", now.Limit);
        costs.SceneObject.Active = !isLast && !isLocked;
        wait.Active = costs.SceneObject.Active && now.TimeCost > 0 && !Castle.IsRunning;
        waitText.Value = UIHelper.GetFormatTime(SpeedUpHelper.CatulateStudyTime(now.TimeCost * 1000L));
        costs.Clear();
        foreach (var cost in now.Costs)
            costs.AddItem<UIGridItem>().SceneObject.Get<CommonItem>().InitData(new CommonItem.ItemData(cost), items, currencies);
    }

    void ShowButton()
    {
        if (button.IsHeld) return;

        button.SceneObject.Active = Castle.NextRow != null;
        if (Castle.NextRow == null) return;

        if (Castle.IsRunning)
            button.InitData(UIHelper.GetFormatTime(Castle.TimeLeft), BtnColor.Green, Castle.OpenSpeedUp);
        else if (!Castle.CheckLevelLimit())
            button.InitData(LocalizationMgr.Get("Go_stage"), BtnColor.Blue, GoToStages);
        else if (PlayerAssetsMgr.I.HaveAssets(Castle.Row.Costs) != "")
            button.InitData(LocalizationMgr.Get("Quick_Access_Btn1"), BtnColor.Blue, GetMissingGoods);
        else
            OfferLevels(Castle.AffordableLevels);
    }

    static void GetMissingGoods() => PlayerAssetsMgr.I.HaveAssetsToGO(Castle.Row.Costs);

    void OfferLevels(int atOnce)
    {
        button.InitData(LocalizationMgr.Get("Tech_Upgrade"), BtnColor.Yellow, Upgrade, Preview, UpgradeSeveral, Math.Max(1, atOnce));
        if (atOnce < 2) button.HideHelp();
    }

    void Preview()
    {
        GameAudio.PlayAudioInQ5R8(AudioConst.SOUND_UI_SKILL_UPGRADE);
        PlayerAssetsMgr.I.CalAssets(Castle.GetCfg(Castle.CurLevel + ahead)!.Costs, items, currencies);
        ahead++;
        PlayUpgradeEffect();
        ShowLevel();
    }

    /// <summary>Called at the end of a long press.</summary>
    void UpgradeSeveral(int levels)
    {
        Refresh();
        if (levels < 2)
        {
            Upgrade();
            return;
        }

        button.btnWaitCMD.Alive?.InitMgr<ResearchCityTechsAck>();
        MessageMgr.Send(new ResearchCityTechsReq { techTypeId = Castle.Type, times = levels });
    }

    void PlayUpgradeEffect()
    {
        // Hide the effect first, since it plays whenever it is activated.
        effect.Active = false;
        effect.Active = true;
    }

    void GoToStages()
    {
        Close();
        TaskUtils.GoTo(StagesTarget);
    }

    static void Upgrade()
    {
        if (Castle.TryStart()) GameAudio.PlayAudioInQ5R8(AudioConst.SOUND_UI_SKILL_UPGRADE);
    }

    [PopupEvent(TEventType.MainCitySkillLevelUp)]
    void OnLevelUp()
    {
        PlayUpgradeEffect();
        Refresh();
        if (Data is UIMainCityLevelUpData requirement && IsReached(requirement)) Close();
    }

    static bool IsReached(UIMainCityLevelUpData requirement) =>
        (requirement.needlevel > 0 && Castle.CurLevel >= requirement.needlevel)
            || (requirement.needComposelevel > 0 && Castle.Row.MergeLv >= requirement.needComposelevel);

    /// <summary>A benefit at the current castle level and at the next one.</summary>
    sealed class CastleBenefit(SceneObject root) : UIWidgetBase(root)
    {
        [PopupField("Left")] Text left;
        [PopupField("Right")] Text right;
        [PopupField("Arrow")] SceneObject arrow;
        [PopupField("MaxText")] Text maxText;

        public void Show(string now, string? next)
        {
            // Not every castle level increases this benefit.
            bool grows = next != null && next != now;
            left.Value = now;
            right.Value = next ?? "";
            right.SceneObject.Active = grows;
            arrow.Active = grows;
            maxText.Value = "(MAX)";
            maxText.SceneObject.Active = next == null;
        }
    }
}
