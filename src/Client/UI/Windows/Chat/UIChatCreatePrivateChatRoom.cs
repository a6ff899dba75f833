namespace UI;

/// <summary>Opens a room for the player and those whom he chooses.</summary>
public sealed class UIChatCreatePrivateChatRoom : UIBase
{
    const string Board = "CentreOther/Board/";

    List<UIWriteMail.Receiver> m_CreateTargets = [];

    [PopupField(Board + "Content/NameScroll/scroll_rect")] SkelnLoopListView m_LoopListView;
    [PopupField(Board + "Content/BtnChat")] ButtonScale m_ChatBtn;

    public override string assetPath => "Chat/q5/Ui2503ChatContacts";

    public override EPopPanelType PopPanelType => EPopPanelType.PopUp;

    protected override void OnLoad()
    {
        sceneObject.Child(Board + "TitleBar/BtnClose").OnClick(CloseSelf);
        sceneObject.Child(Board + "Content/BtnAdd").OnClick(Choose);
        m_ChatBtn.SceneObject.OnClick(Begin);
    }

    protected override void OnShown() => Show([]);

    void Choose() => SendMailFilter.ShowFilter([SendMailFilterTabType.Recent, SendMailFilterTabType.Alliance], Show);

    void Show(List<UIWriteMail.Receiver> chosen)
    {
        m_CreateTargets = chosen;
        m_ChatBtn.Interactable = chosen is not [];
        m_LoopListView.SetRows(chosen.Count, (row, index) =>
        {
            var person = chosen[index];
            row.Get<Text>("PlayerItem/PlayerName").Value = UIChatHelper.FormatPlayerNameInSocial(person.name, person.unionNickName);
            row.Child("PlayerItem/BtnRemove").OnClick(() => Show([.. chosen.Where(other => other != person)]));
        });
    }

    void Begin()
    {
        if (m_CreateTargets is []) return;

        UIChatHelper.CreatePrivateChatRoom(m_CreateTargets);
        CloseSelf();
    }
}
