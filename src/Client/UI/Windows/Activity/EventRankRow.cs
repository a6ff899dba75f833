namespace UI;

/// <summary>A player in the ranking of an event: the part "event-rank". A click opens his page.</summary>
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
        playerName.Value = NameOf(RankNewMgr.GetPlayerName(rank), rank.Meta?.UnionNickName);
        RankNewMgr.ShowHead(new PlayerIconWidget(head), rank);
        rootObj.OnClick(() => UIOtherPlayerData.Open(rank.ID, overPanels: true));
    }

    /// <param name="ownPlace">0 for none yet; null while there is no ranking.</param>
    public void ShowOwn(int? ownPlace, long ownScore)
    {
        self.Active = true;
        place.Value = ownPlace switch { null => "1000+", 0 => "-", _ => $"{ownPlace}" };
        score.Value = UIStringUtils.ExchangeCostValue(ownScore);
        playerName.Value = NameOf(LPlayer.I.PlayerName, LAllianceMgr.I.GetUnionNickName());
        head.GetOrAdd<SelfHeadIconCompent>().SelfIconWidget.RefreshData();
        rootObj.OnClick(() => UIOtherPlayerData.Open(LPlayer.I.PlayerID, overPanels: true));
    }

    /// <summary>A name with its alliance's tag, without colours: the row is too light for those that tags have elsewhere.</summary>
    static string NameOf(string? name, string? tag) => UIHelper.PlainName(UIHelper.Tagged(tag, name));

    /// <summary>Windows call the figures by different names.</summary>
    protected override void OnInit()
    {
        place = FirstOf<Text>("RankText", "NumText")!;
        score = FirstOf<Text>("Power/PowerText", "PowerText")!;
    }
}
