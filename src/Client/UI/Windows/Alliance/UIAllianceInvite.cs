namespace UI;

/// <summary>
/// Invites players to the alliance: one of those listed, all of them, or anyone who reads a paid advertisement in the chat.
/// </summary>
[OverTab(ALLIANCE)]
[Beside(typeof(UIChat))]
[CloseOn(TEventType.AllianceExiting)]
[Popup("Alliance/UIAllianceInvite")]
public sealed class UIAllianceInvite : HistoricPopup
{
    const int MaxShown = 10;

    [PopupField("Root/ScrollView")] ScrollViewPro list;
    [PopupField("Root/Input")] SkelninputField input;
    [PopupField("Root/NoPlayerDescribe")] Text emptyHint;

    List<PlayerBasicExtend> shown = [];

    public override bool PopBackEnabled => true;

    string? ReasonNotToInviteAll =>
        shown.Exists(player => !player.Invited) ? LAllianceMgr.I.ReasonNotToInvite : "UNION_no_player_can_be_invited";

    protected override void OnLoad()
    {
        input.Submitted = Search;
        sceneObject.Child("Root/BtnSearch").OnClick(Search);
        sceneObject.Child("Root/InviteBtn").OnClick(InviteAll, unless: () => ReasonNotToInviteAll);
        sceneObject.Child("Root/RecruitBtn").OnClick(AllianceNavigation.Recruit, unless: () => AllianceNavigation.ReasonNotToRecruit);
    }

    protected override void OnShown()
    {
        input.Value = "";
        emptyHint.Value = "";
        input.Focus();
        LAllianceInvited.I.UnionInviteRecommendPlayerReq();
    }

    [PopupEvent(TEventType.AllianceInviteRecommendPlayer)]
    [PopupEvent(TEventType.AllianceInviteQueryPlayer)]
    void Show(bool isDone, List<PlayerBasicExtend> players)
    {
        shown = [.. players.Where(player => !player.Invited).Take(MaxShown)];
        ShowAll();
    }

    [PopupEvent(TEventType.AllianceInvitePlayer)]
    [PopupEvent(TEventType.AllianceCancelInvitePlayer)]
    [PopupEvent(TEventType.AllianceInfoChange)]
    void ShowAll()
    {
        list.SetRows(shown, FillRow, resetPos: false);
        emptyHint.Value = shown.Count > 0
            ? ""
            : LocalizationMgr.Get(input.Value == "" ? "UNION_no_player_can_be_invited" : "UNION_cant_find_search_player");
    }

    void FillRow(SceneObject row, PlayerBasicExtend player)
    {
        var info = player.unifyInfo;
        new PlayerIconWidget(row.Child("Main/Head_q5")).InitData(info.head);
        row.Child("Main/Head_q5").OnClick(() =>
        {
            Close();
            UIOtherPlayerData.Open(info.ID);
        });
        row.Get<Text>("Main/Name").Value = UIHelper.PlainName(info.head?.name);
        row.Get<Text>("Main/Level").Value = $"Lv.{info.cityLevel}";
        row.Get<Text>("Main/Level/Stage").Value = $"{LocalizationMgr.Get("Player_infos_desc_01")} : {info.adventureLevel}";

        var button = row.Child("Main/Button");
        var mark = row.Child("Main/Select");
        button.Active = !player.Invited;
        mark.Active = player.Invited;
        button.OnClick(() =>
        {
            button.Active = false;
            mark.Active = true;
            LAllianceMgr.I.UnionInviteReq(info.ID);
        }, unless: () => LAllianceMgr.I.ReasonNotToInvite);
    }

    void Search() => LAllianceInvited.I.Search(input.Value);

    void InviteAll()
    {
        foreach (var player in shown.FindAll(player => !player.Invited))
            LAllianceMgr.I.UnionInviteReq(player.unifyInfo.ID, isBatch: true);
    }
}
