namespace UI;

/// <summary>A banner that names the next stage for a moment.</summary>
public sealed class UILevelTips : UIBase
{
    [PopupField("Content/tips/content/Text")] Text levelText;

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
        NTimer.CountDownNoPool(ref timer, MetaConfig.Stage_Level_Colse, CloseSelf);
    }

    protected override void OnHidden(bool isClearAll) => NTimer.SafeDestroy(ref timer);
}
