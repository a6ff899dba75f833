namespace UI;

/// <summary>The alliance's finished battles, most recent first.</summary>
[CloseOn(TEventType.AllianceExiting)]
[Popup("Mass/New/UIMassRecordList")]
public sealed class UIRallyListBattleRecordPanel() : ListPopup<BattleRecordItemData>("Root/BattleReport", "Root/NoneTips")
{
    [PopupText("Root/NoneTips", "Rally_no_records")] Text noneTips;

    List<RallyHistoryEntity> rallies = [];

    public override bool PopBackEnabled => true;

    protected override IReadOnlyList<BattleRecordItemData> Entries =>
        [.. AllianceWarRecordGameData.I.GetFinishedBattles().Concat(rallies.Select(rally => new RallyBattleRecordItemData(rally))).Order()];

    protected override void Ask()
    {
        MessageMgr.RegisterMsg<RallyHistoryAck>(this, answer =>
        {
            rallies = answer.historyEntities;
            ShowEntries();
        });
        RallyGameData.I.PublicReqRallyHistory();
    }

    /// <summary>Polls for new records of rallies, since the server doesn't announce them.</summary>
    protected override void OnShown() => Every(60, RallyGameData.I.PublicReqRallyHistory);

    protected override void Fill(SceneObject row, BattleRecordItemData battle, int place)
    {
        row.Get<UIRallyBattleHistoryItem>("item").RefreshData(battle);
        string outcome = battle.isWin ? "MAIL_mail_battle_headline_succeed01" : "MAIL_mail_battle_headline_defeated01";
        row.Get<Text>("Outcome").Value = LocalizationMgr.Get(outcome);
    }
}
