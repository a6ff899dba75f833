namespace UI;

/// <summary>A player in the ranking of an event: the part "event-rank".</summary>
public sealed class EventRankRow(SceneObject root) : UIWidgetBase(root)
{
    [PopupField("Self")] SceneObject self;
    [PopupField("Name")] Text playerName;
    [PopupField("Head_q5")] SceneObject head;

    Text place = null!, score = null!;

    public void Show(RankItem rank)
    {
        self.Active = rank.ID == LPlayer.I.PlayerID;
        place.Value = $"{rank.place}";
        score.Value = UIStringUtils.ExchangeCostValue(rank.score);
        playerName.Value = RankNewMgr.GetName(rank, RankType.RankTypeStage);
        RankNewMgr.ShowHead(new PlayerIconWidget(head), rank);
    }

    /// <param name="ownPlace">0 for none yet.</param>
    public void ShowOwn(int ownPlace, long ownScore)
    {
        self.Active = true;
        place.Value = ownPlace == 0 ? "-" : $"{ownPlace}";
        score.Value = UIStringUtils.ExchangeCostValue(ownScore);
        playerName.Value = LPlayer.I.GetUnionPlayerName();
        head.GetOrAdd<SelfHeadIconCompent>().SelfIconWidget.RefreshData();
    }

    /// <summary>Windows call the figures by different names.</summary>
    protected override void OnInit()
    {
        place = FirstOf<Text>("RankText", "NumText")!;
        score = FirstOf<Text>("Power/PowerText", "PowerText")!;
    }
}
