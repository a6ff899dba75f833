namespace UI;

public sealed class UIArenaScoreRewardData : PopupData;

/// <summary>Rewards for arena points. On a broad page, the arena's main window shows them itself.</summary>
[Beside(typeof(UIArenaMain))]
[Popup("Arena/UIArenaAward")]
public sealed class UIArenaScoreReward : HistoricPopupLayer
{
    [PopupField("Root/Animation/content/list")] SkelnLoopListView loopListView;

    ArenaGoals goals = null!;

    public override EPopPanelType PopPanelType { get; set; } = EPopPanelType.Mask;

    protected override void OnLoad() => goals = new(loopListView);

    protected override void OnShown()
    {
        UpdateUI();
        loopListView.MovePanelToItemIndex(0);
    }

    [PopupEvent(TEventType.ArenaPlayerDataNtf)]
    void UpdateUI() => goals.Show();
}
