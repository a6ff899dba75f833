using static cspb.PlayerNumsState;

namespace UI;

/// <summary>Lets the player pick the server for a new character. The tabs that narrow the list are hidden in the template.</summary>
[Popup("Login/UILoginCreateRole")]
public sealed class UISeverSwitch : HistoricPopup
{
    const int PerRow = 2;

    [PopupField("Animation/Main/ViewList")] ScrollViewPro scrollViewPro;
    [PopupField("Animation/Main/Continent/Cont/Text")] Text nowServerText;

    public override bool DisposeOnClose => true;

    public void ShowMyServer() => Show(LoginMgr.I.GetCharacterSeverList());
    public void ShowAllServer() => Show(LoginMgr.I.GetSeverList(includeself: true));

    public void ShowRecommendServer()
    {
        var server = LoginMgr.I.FindServerById(LoginMgr.I.GetRecommandSever());
        Show(server == null ? [] : [server]);
    }

    protected override void OnLoad()
    {
        sceneObject.Child("Animation/Tab/tabs/tab1").OnClick(ShowMyServer);
        sceneObject.Child("Animation/Tab/tabs/tab2").OnClick(ShowAllServer);
        sceneObject.Child("Animation/Tab/tabs/tab3").OnClick(ShowRecommendServer);
    }

    protected override void OnShown()
    {
        nowServerText.Value = LocalizationMgr.Parse(LoginMgr.I.loginData.servername);
        sceneObject.Child("Animation/Main/Continent").Active = nowServerText.Value != "";
        ShowAllServer();
    }

    void Show(List<Server> servers) => scrollViewPro.SetRows(
        [.. servers.Chunk(PerRow)],
        (row, inRow) => UIHelper.FillSlots(UIHelper.NumberedNodes(row, "Server_", PerRow), inRow, FillSlot));

    static void FillSlot(SceneObject slot, Server server)
    {
        slot.Get<Text>("name").Value = LocalizationMgr.Format("Player_infos_desc_06", server.serverID);
        slot.Child("Point_green").Active = server.playerNums == PlayerNumsNormal;
        slot.Child("Point_yellow").Active = server.playerNums == PlayerNumsCrowd;
        slot.Child("Point_red").Active = server.playerNums == PlayerNumsFull;
        slot.Child("Point_grey").Active = server.playerNums is < PlayerNumsNormal or > PlayerNumsFull;
        slot.OnClick(() => Choose(server), unless: () => ReasonAgainst(server));
    }

    static string? ReasonAgainst(Server server)
    {
        if (server.playerNums == PlayerNumsErr) return "EVENT_server_unavaiable";

        bool isTaken = LoginMgr.I.FindRoleNumBySeverId(server.serverID) >= CharacterConst.MaxPerServer;
        return isTaken ? "ERRCODE_duplicatecreateplayer" : null;
    }

    static void Choose(Server server) => UIMsgBox.Ask(
        LocalizationMgr.Get("Role_Title_Create"), LocalizationMgr.Get("Role_Note_Create"), () => Create(server));

    static void Create(Server server) => UIRoleSwitch.Enter(new CharacterData
    {
        serverid = server.serverID,
        servername = server.name,
        logintype = LoginMgr.I.loginData.logintype,
        action = CharacterAction.CreatRole,
    });
}
