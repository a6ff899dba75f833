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
        levelText.Value = LocalizationMgr.Format("stage_title", LevelGameData.I.CurrGameLevel);
        NTimer.CountDownNoPool(ref timer, MetaConfig.Stage_Level_Colse, CloseSelf);
    }

    protected override void OnHidden(bool isClearAll) => NTimer.SafeDestroy(ref timer);
}
