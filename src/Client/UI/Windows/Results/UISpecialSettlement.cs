namespace Dizi.UI;

/// <summary>The result of a special level. Its OK button leads back to the list of chapters.</summary>
public sealed class UISpecialSettlement : SettlementWindow
{
    bool hasClickedImprove;

    static SpecialLevelGameData Progress => SpecialLevelGameData.I;

    protected override Way? NextAction => HasNext ? new("Settlement_next", FightNext) : base.NextAction;

    bool HasNext => Result.isWin && Progress.CurrPassLevel < Progress.CurrChapterMaxLevel;

    protected override void OnWindowLeft()
    {
        if (_hideMode == UISettlementHideMode.BackToMain)
        {
            BackToMainUI();
            if (!hasClickedImprove) WndMgr.Show<UISpecialLevelChapter>();
            hasClickedImprove = false;
        }

        FlyLoot();
        RestoreOverview();
    }

    protected override void Improve(Improvement improvement)
    {
        hasClickedImprove = true;
        base.Improve(improvement);
    }

    protected override void PrepareFor(Improvement improvement)
    {
        base.PrepareFor(improvement);
        if (improvement is Improvement.Draw or Improvement.Places) GameLevelMgr.I.gameLevel.IsLevelSpecialReady = true;
    }

    void FightNext()
    {
        AudioMgr.Instance.PlaySound(GameAudioID.ui_button_click);
        Leave(UISettlementHideMode.BackToLevel);

        // Ending the fight also deselects the special level.
        GameLevelMgr.I.OnGameLevelQuitInternal();
        GameLevelMgr.I.gameLevel.IsLevelSpecialReady = true;
        WndMgr.Show<UILevel>();
    }
}
