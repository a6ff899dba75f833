namespace UI;

/// <summary>How the player's alliance presents itself: its announcement, its leader and its rules for joining.</summary>
public sealed class AllianceSettingInfoWidget(SceneObject root) : UIWidgetBase(root)
{
    const string Announcement = "AnnouncementBG/View/Content/";
    const string Facts = "ButtomBG/";

    [PopupField("Head_q5")] PlayerIconWidget leaderHead;
    [PopupField(Announcement + "TextTitle")] Text announcementText;
    [PopupField(Announcement + "Text")] Text announcement;
    [PopupField(Facts + "LordTitle")] Text leaderText;
    [PopupField(Facts + "MemberTitle")] Text memberText;
    [PopupField(Facts + "LanguageTitle")] Text languageText;
    [PopupField(Facts + "TypeTitle")] Text typeText;

    static AllianceInfo? Own => LAllianceMgr.I.GetUnionInfo();

    public void SetData(string leader, string member, string language, string type)
    {
        announcementText.Value = LocalizationMgr.Get("UNION_union_announcement");
        leaderText.Value = leader;
        memberText.Value = member;
        languageText.Value = language;
        typeText.Value = type;
        if (Own?.LeaderHead is { } head) leaderHead.InitData(head);
        RefreshAnnouncement();
    }

    /// <summary>Shows the announcement of the player's own alliance.</summary>
    public void RefreshAnnouncement()
    {
        string written = Own?.Desc ?? "";
        string text = written == "" ? LocalizationMgr.Get("Alliance_Notice_Default_Desc") : Text.Plain(written);
        if (Own is not { LeaderHead: { } leader } alliance)
        {
            RefreshAnnouncement(text);
            return;
        }

        string author = ColorText.FormatColorText($"[{leader.name}]", "66E8FF", ColorText.YELLOW, alliance.NickName);
        RefreshAnnouncement(UIHelper.Pair(author, text));
    }

    public void RefreshAnnouncement(string announcementStr) => announcement.Value = announcementStr;

    protected override void OnInit()
    {
        leaderHead.rootObj.OnClick(OpenLeader);
        rootObj.Child("ModifyBtn").OnClick(OnEditAnnouncement);
        rootObj.Child("AnnouncementBG").OnClick(OnEditAnnouncement);
    }

    static void OpenLeader()
    {
        if (Own is { } alliance) UIOtherPlayerData.Open(alliance.LeaderId, overPanels: true);
    }

    static void OnEditAnnouncement()
    {
        if (Own is not { } alliance) return;

        bool showsDefault = alliance.Desc == "" && !LAllianceMgr.I.HavePermission(AlliancePermissionEnum.UpdateDesc);
        PopupManager.I.ShowDialog<UIAllianceAnnouncement>(new UIAllianceAnnouncementData
        {
            announcement = showsDefault ? LocalizationMgr.Get("Alliance_Notice_Default_Desc") : alliance.Desc,
        });
    }
}
