namespace UI;

/// <summary>Briefly shows the next stage's number, and any minor features that have been unlocked.</summary>
public sealed class UILevelTips : UIBase
{
    /// <summary>How long the banner stays if it also lists features, which take longer to read than the number.</summary>
    const float ReadingSeconds = 4;

    [PopupField("Content/tips/content/Text")] Text levelText;
    [PopupField("Content/tips/Added")] SceneObject added;
    [PopupField("Content/tips/Added/Text")] Text addedText;

    NTimer.Timer? timer;

    public override string assetPath => "UnlockPanel/LevelTips";
    public override bool SyncLoad => true;
    public override int PanelId { get; set; } = 29;
    public override EPopPanelType PopPanelType { get; set; } = EPopPanelType.PopupNoMask;

    protected override void OnShown()
    {
        var progress = LevelGameData.I;
        levelText.Value = progress.HasWonAll
            ? LocalizationMgr.Get("Level_all_won")
            : LocalizationMgr.Format("stage_title", progress.CurrGameLevel);
        addedText.Value = UnLockGameData.I.ConsumeAdditions();
        added.Active = addedText.Value != "";
        NTimer.CountDownNoPool(ref timer, added.Active ? ReadingSeconds : MetaConfig.Stage_Level_Colse, CloseSelf);
    }

    /// <summary>Closes the banner when the player leaves the tab. Elsewhere it would cover the tab's title.</summary>
    [PopupEvent(TEventType.OnSwitchMainMenuBegin)]
    void OnSwitchMainMenuBegin() => CloseSelf();

    protected override void OnHidden(bool isClearAll) => NTimer.SafeDestroy(ref timer);
}
