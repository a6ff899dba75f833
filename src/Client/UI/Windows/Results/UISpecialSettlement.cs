namespace Dizi.UI;

/// <summary>The result of a special level. It leads on to the next one of the chapter, and at the chapter's end back to their list.</summary>
public sealed class UISpecialSettlement : SettlementWindow
{
    bool clickImproveWay;

    static SpecialLevelGameData Progress => SpecialLevelGameData.I;

    protected override bool OffersNext => Result.isWin && Progress.CurrPassLevel < Progress.CurrChapterMaxLevel;

    protected override void FollowUp()
    {
        if (_hideMode == UISettlementHideMode.BackToMain)
        {
            BackToMainUI();
            if (!clickImproveWay) WndMgr.Show<UISpecialLevelChapter>();
            clickImproveWay = false;
        }

        FlyLoot();
        RestoreOverview();
    }

    protected override void Improve(ImproveWay way)
    {
        clickImproveWay = true;
        base.Improve(way);
    }

    protected override void PrepareFor(ImproveWay way)
    {
        base.PrepareFor(way);
        GameLevelMgr.I.gameLevel.IsLevelSpecialReady |= way is ImproveWay.Draw or ImproveWay.Places;
    }

    public override void DoFightNext()
    {
        AudioMgr.Instance.PlaySound(GameAudioID.ui_button_click);
        Leave(UISettlementHideMode.BackToLevel);

        // Whoever leaves the field finds the stage's own army there again.
        GameLevelMgr.I.OnGameLevelQuitInternal();
        GameLevelMgr.I.gameLevel.IsLevelSpecialReady = true;
        WndMgr.Show<UILevel>();
    }
}
