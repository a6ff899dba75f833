namespace UI;

/// <summary>Creates a private room with players of the user's choice.</summary>
public sealed class UIChatCreatePrivateChatRoom : UIBase
{
    const string Board = "CentreOther/Board/";

    List<UIWriteMail.Receiver> createTargets = [];

    [PopupField(Board + "Content/NameScroll/scroll_rect")] SkelnLoopListView loopListView;
    [PopupField(Board + "Content/BtnChat")] SceneObject chatBtn;

    public override string assetPath => "Chat/q5/Ui2503ChatContacts";

    public override EPopPanelType PopPanelType => EPopPanelType.PopUp;

    protected override void OnLoad()
    {
        sceneObject.Child(Board + "Content/BtnAdd").OnClick(Choose);
        chatBtn.OnClick(Begin, unless: () => createTargets is [] ? "ERRCODE_createroomwithnomember" : null);
    }

    protected override void OnShown() => Show([]);

    void Choose() => SendMailFilter.ShowFilter([SendMailFilterTabType.Recent, SendMailFilterTabType.Alliance], Show);

    void Show(List<UIWriteMail.Receiver> chosen)
    {
        createTargets = chosen;
        loopListView.SetRows(chosen, (row, person) =>
        {
            row.Get<Text>("PlayerItem/PlayerName").Value = UIChatHelper.FormatPlayerNameInSocial(person.name, person.unionNickName);
            row.Child("PlayerItem/BtnRemove").OnClick(() => Show([.. chosen.Where(other => other != person)]));
        }, resetPos: false);
    }

    void Begin()
    {
        UIChatHelper.CreatePrivateChatRoom(createTargets);
        CloseSelf();
    }
}
