using static UI.UIThroneWarSelectRoleData;

namespace UI;

public sealed class UIThroneWarSelectRoleData : PopupData
{
    public enum SelectRoleTypeEnum { KING, OFFICAL, GIFT }

    public SelectRoleTypeEnum selectRoleType;

    /// <summary>Id of the position or of the type of gift.</summary>
    public int typeId;

    /// <summary>Maximum number of players that can be selected; 0 or less for no limit.</summary>
    public int maxCount = -1;
}

/// <summary>
/// Selects who becomes king, gets a position or receives a gift, either from the war's ranking or from the player's alliance.
/// </summary>
[Popup("KingWar/UIThroneSearch")]
public sealed class UIThroneWarSelectRole : BasePopup
{
    const int MaxShown = 100;

    [PopupText("Root/Title/TitleText", "KingWar_Select_Player")] Text title;
    [PopupField("Root/BtnConfirm")] SceneObject confirmButton;
    [PopupField("Root/Tabs")] SkelnTabGroup tabs;
    [PopupField("Root/Rank")] SceneObject rankPage;
    [PopupField("Root/Rank/Input")] SkelninputField input;
    [PopupField("Root/Rank/SearchMembers/ScrollView")] ScrollViewPro rankList;
    [PopupField("Root/Rank/SearchMembers/noneTip")] SceneObject noneTip;
    [PopupField("Root/Alliance")] SceneObject alliancePage;
    [PopupField("Root/Alliance/ScrollView")] ScrollViewPro allianceList;

    /// <summary>Ids of the players ticked on each page. They are kept when a row is reused for another player.</summary>
    readonly HashSet<long> rankSelection = [], allianceSelection = [];

    bool showsAlliance;

    UIThroneWarSelectRoleData Choice => (UIThroneWarSelectRoleData)Data!;

    HashSet<long> Selection => showsAlliance ? allianceSelection : rankSelection;

    /// <summary>Whether the user is listed. Kings can't give themselves a position, but they can give themselves a gift.</summary>
    bool IncludesSelf => Choice.selectRoleType != SelectRoleTypeEnum.OFFICAL;

    string? ReasonNotToConfirm => Choice.maxCount > 0 && Selection.Count > Choice.maxCount ? "KingWar_Select_Too_Many" : null;

    protected override void OnStart()
    {
        confirmButton.OnClick(Confirm, unless: () => ReasonNotToConfirm);
        sceneObject.Child("Root/Rank/BtnSearch").OnClick(Search);
        input.Submitted = Search;
        sceneObject.Get<SkelnTab>("Root/Tabs/Tab1").AddTabClickEvent(() => Turn(toAlliance: false));
        sceneObject.Get<SkelnTab>("Root/Tabs/Tab2").AddTabClickEvent(() => Turn(toAlliance: true));
    }

    protected override void OnOpenStart()
    {
        rankSelection.Clear();
        allianceSelection.Clear();
        input.Value = "";
        tabs.SetDefaultTabOn("Tab1");
        LThroneWar.RequestThroneWarRankInfo();
        LThroneWar.I.ReqThroneWarPositionInfo();
        Turn(toAlliance: false);
        input.Focus();
    }

    [PopupEvent(TEventType.ThroneWarDamageRankUpdate)]
    [PopupEvent(TEventType.ThroneWarPositionUpdate)]
    [PopupEvent(TEventType.ThroneWarUpdateSelectRoleSearch)]
    void OnRankingChanged() => Turn(showsAlliance);

    void Turn(bool toAlliance)
    {
        showsAlliance = toAlliance;
        rankPage.Active = !toAlliance;
        alliancePage.Active = toAlliance;
        if (toAlliance)
            ShowMembers();
        else
            ShowFighters();
    }

    void Search()
    {
        int verdict = UIInputUtils.CheckTextLegal(
            input.Value, maxLangth: UISearchUtils.SEARCH_KEY_MAX, RegularFunc: UIInputUtils.AllianceNameRegular);
        if (verdict == UIInputUtils.Valid)
            ShowFighters();
        else
            FloatTips.FloatKey("KingWar_Search_Wrong");
    }

    void ShowFighters()
    {
        Candidate[] fighters = [.. UISearchUtils.SearchRankItem(input.Value, Ranking(IncludesSelf)).Select(Of)];
        noneTip.Active = fighters is [];
        rankList.SetRows(fighters, Fill, resetPos: false);

        static Candidate Of(RankItem rank) =>
            new(rank.ID, RankNewMgr.GetName(rank, RankTypeKingWarDamage), rank.score, head => RankNewMgr.ShowAvatar(head, rank));
    }

    void ShowMembers()
    {
        var ranks = Ranking(isContainSelf: true).ToDictionary(rank => rank.ID);
        var own = LAllianceMgr.I.GetUnionInfo();
        var members = LThroneWar.GetAllianceMemberList(own?.Members ?? [], ranks, IncludesSelf);
        allianceList.SetRows(members.ConvertAll(Of), Fill, resetPos: false);

        Candidate Of(UnionMemberInfo member)
        {
            string name = LThroneWar.NameOf(member.PlayerHead, own!.NickName);
            return new(member.PlayerId, name, member.Score, head => head.InitData(member.PlayerHead));
        }
    }

    void Fill(SceneObject row, Candidate candidate) =>
        new UIThroneWarSelectRoleInfo(row).Show(candidate, Selection.Contains(candidate.Id), isOn => Tick(candidate.Id, isOn));

    void Tick(long playerId, bool isOn)
    {
        if (isOn)
            Selection.Add(playerId);
        else
            Selection.Remove(playerId);
    }

    static List<RankItem> Ranking(bool isContainSelf) =>
        RankNewMgr.I.GetAllRankItems(RankTypeKingWarDamage, maxCount: MaxShown, isContainSelf: isContainSelf);

    void Confirm()
    {
        foreach (long playerId in Selection) Send(playerId);
        Close();
    }

    void Send(long playerId)
    {
        switch (Choice.selectRoleType)
        {
            case SelectRoleTypeEnum.KING: LThroneWar.I.ReqKingWarSetKing(playerId); break;
            case SelectRoleTypeEnum.OFFICAL: LThroneWar.I.ReqKingWarSetOfficial(playerId, Choice.typeId); break;
            case SelectRoleTypeEnum.GIFT: LThroneWar.I.ReqThroneWarDistributeGift(playerId, Choice.typeId); break;
        }
    }
}

/// <summary>A player who can be selected.</summary>
/// <param name="Score">Damage dealt in the war.</param>
public sealed record Candidate(long Id, string Name, long Score, Action<HeadIconWidget> ShowHead);

/// <summary>
/// A candidate with a checkbox. Clicking anywhere on the row ticks or unticks it. Also shows the candidate's current position, which a new
/// one would replace.
/// </summary>
public sealed class UIThroneWarSelectRoleInfo(SceneObject root) : UIWidgetBase(root)
{
    [PopupField("Item/Head_q5")] SceneObject head;
    [PopupField("Item/PlayerName")] Text playerName;
    [PopupField("Item/Office")] Image office;
    [PopupField("Item/Score/Text")] Text score;
    [PopupField("Item/CheckBox")] Toggle box;

    public void Show(Candidate candidate, bool isTicked, Action<bool> onTick)
    {
        playerName.Value = candidate.Name;
        int position = ThroneWarGameData.I.GetPositionOf(candidate.Id);
        office.SceneObject.Active = position > 0;
        LThroneWar.I.UpdatePositionIcon(office, position);
        score.Value = UIStringUtils.ExchangeCostValue(candidate.Score);
        candidate.ShowHead(new PlayerIconWidget(head));

        box.Show(isTicked, onTick);
        rootObj.Child("Item").OnClick(() => box.On = !box.On);
    }
}
