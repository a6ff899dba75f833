namespace Dizi.UI;

/// <summary>The result of a special level. It leads back to the list of chapters, or on to the next level of the chapter.</summary>
public sealed class UISpecialSettlement : SettlementWindow
{
    bool clickImproveWay;

    static SpecialLevelGameData Progress => SpecialLevelGameData.I;

    protected override Way? NextWay => HasNext ? new("Settlement_next", FightNext) : base.NextWay;

    bool HasNext => Result.isWin && Progress.CurrPassLevel < Progress.CurrChapterMaxLevel;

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

    protected override void Improve(Improvement way)
    {
        clickImproveWay = true;
        base.Improve(way);
    }

    protected override void PrepareFor(Improvement way)
    {
        base.PrepareFor(way);
        if (way is Improvement.Draw or Improvement.Places) GameLevelMgr.I.gameLevel.IsLevelSpecialReady = true;
    }

    void FightNext()
    {
        AudioMgr.Instance.PlaySound(GameAudioID.ui_button_click);
        Leave(UISettlementHideMode.BackToLevel);

        // Ending the fight also switches the field back to the normal stage, so select the special level again.
        GameLevelMgr.I.OnGameLevelQuitInternal();
        GameLevelMgr.I.gameLevel.IsLevelSpecialReady = true;
        WndMgr.Show<UILevel>();
    }
}
