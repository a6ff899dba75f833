using Game.Data;

namespace UI;

/// <summary>A banner that names the next stage for a moment.</summary>
public sealed class UILevelTips : SpecialSortingUI
{
    [PopupField("Content/tips/content/Text")] Text _levelText;

    NTimer.Timer? _timer;

    public UILevelTips() => mSortingOrder = -2;

    public override string assetPath => "UnlockPanel/LevelTips";
    public override WindowTraits Traits => WindowTraits.Uncounted | WindowTraits.LetsNewsPass;
    public override int PanelId { get; set; } = 29;
    public override EPopPanelType PopPanelType { get; set; } = EPopPanelType.PopupNoMask;
    public override int SortingLayer => CustomSortingLayer.SceneEffect;

    protected override void OnShown()
    {
        _levelText.Value = LocalizationMgr.Format("stage_title", GameData.I.LevelData.CurrGameLevel + 1);
        NTimer.CountDownNoPool(ref _timer, MetaConfig.Stage_Level_Colse, CloseSelf);
    }

    protected override void OnHidden(bool isClearAll) => NTimer.SafeDestroy(ref _timer);
}
