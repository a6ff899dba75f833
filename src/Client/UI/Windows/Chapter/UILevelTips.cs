namespace UI;

/// <summary>A banner that names the next stage for a moment, and what the last one has added to a place that the player knows.</summary>
public sealed class UILevelTips : UIBase
{
    /// <summary>What is new takes longer to read than a number.</summary>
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
        addedText.Value = UnLockGameData.I.TakeAdditions();
        added.Active = addedText.Value != "";
        NTimer.CountDownNoPool(ref timer, added.Active ? ReadingSeconds : MetaConfig.Stage_Level_Colse, CloseSelf);
    }

    /// <summary>Closes the banner, which speaks of the road. On another tab it would lie over the name of the place.</summary>
    [PopupEvent(TEventType.OnSwitchMainMenuBegin)]
    void OnSwitchMainMenuBegin() => CloseSelf();

    protected override void OnHidden(bool isClearAll) => NTimer.SafeDestroy(ref timer);
}
