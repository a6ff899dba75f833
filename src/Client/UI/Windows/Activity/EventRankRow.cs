namespace UI;

/// <summary>A player in an event's ranking (the part "event-rank"). Clicking it opens the player's profile.</summary>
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
        RankNewMgr.ShowAvatar(new PlayerIconWidget(head), rank);
        rootObj.OnClick(() => UIOtherPlayerData.Open(rank.ID, overPanels: true));
    }

    /// <param name="ownPlace">0 if the player has no place yet; null while there is no ranking.</param>
    public void ShowOwn(int? ownPlace, long ownScore)
    {
        self.Active = true;
        place.Value = ownPlace switch { null => "1000+", 0 => "-", _ => $"{ownPlace}" };
        score.Value = UIStringUtils.ExchangeCostValue(ownScore);
        playerName.Value = NameOf(LPlayer.I.PlayerName, LAllianceMgr.I.GetUnionNickName());
        head.GetOrAdd<SelfHeadIconCompent>().SelfIconWidget.RefreshData();
        rootObj.OnClick(() => UIOtherPlayerData.Open(LPlayer.I.PlayerID, overPanels: true));
    }

    /// <summary>The name with the alliance's tag, but without the usual tag colours, which are unreadable on this light row.</summary>
    static string NameOf(string? name, string? tag) => UIHelper.PlainName(UIHelper.Tagged(tag, name));

    /// <summary>The nodes have different names in different windows.</summary>
    protected override void OnInit()
    {
        place = FindFirst<Text>("RankText", "NumText")!;
        score = FindFirst<Text>("Power/PowerText", "PowerText")!;
    }
}
