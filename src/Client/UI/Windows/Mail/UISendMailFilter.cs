namespace UI;

public sealed class UISendMailFilterArgs : PopupData
{
    public required List<SendMailFilterTabType> ShowTab;
    public required Action<List<UIWriteMail.Receiver>> CallBack;
    public HashSet<long> PlayersNotShow = [];
}

/// <summary>
/// Lists of players to select. The first page has the latest receivers and the friends (or, if there are neither, speakers in the world
/// channel), the second one the alliance by rank. Use <see cref="SendMailFilter"/> to open the window.
/// </summary>
[Popup("Mail/ui1306Mail")]
public sealed class UISendMailFilter : HistoricPopup
{
    const int MaxSpeakers = 20;
    const string DefaultTitle = "MAIL_choose_receiver_title";

    List<PersonGroup> groups = [];
    SceneObject page = null!;

    [PopupField("Content/Title/TitleText")] Text title;
    [PopupField("Content/Tabs")] SkelnTabGroup tabGroup;
    [PopupField("Content/board/LastContacts")] SceneObject recentPage;
    [PopupField("Content/board/AllianceMembers")] SceneObject alliancePage;
    [PopupField("Content/board/BtnConfirm")] SceneObject confirmButton;

    UISendMailFilterArgs Args => (UISendMailFilterArgs)InitData!;

    /// <summary>Players of this server who have written in the world channel, except blocked ones.</summary>
    static List<long> WorldSpeakers =>
    [
        .. ChatPerson.SpeakersIn(LChatRoomMgr.I.SelfWorldChatRoomID)
            .Where(person => person.Stranger == null && !LFriend.I.IsBlack(person.Id))
            .Select(person => person.Id).Distinct().Take(MaxSpeakers),
    ];

    protected override void OnLoad()
    {
        confirmButton.OnClick(Confirm, unless: () => groups is [] ? "MAIL_need_receiver" : null);
        BindTab("Tab1", DefaultTitle, ShowRecent);
        BindTab("Tab2", "MAIL_alliance_title", ShowAlliance);
    }

    protected override void OnShown()
    {
        title.Value = LocalizationMgr.Get(DefaultTitle);
        bool hasRecent = Args.ShowTab.Contains(SendMailFilterTabType.Recent);
        bool hasAlliance = Args.ShowTab.Contains(SendMailFilterTabType.Alliance);
        tabGroup.SceneObject.Child("Tab1").Active = hasRecent;
        tabGroup.SceneObject.Child("Tab2").Active = hasAlliance;
        tabGroup.SetDefaultTabOn(tabGroup.SceneObject.Get<SkelnTab>(hasRecent ? "Tab1" : "Tab2"));
        if (hasRecent)
            ShowRecent();
        else
            ShowAlliance();
    }

    void BindTab(string tab, string titleKey, Action show) => tabGroup.SceneObject.Get<SkelnTab>(tab).AddTabClickEvent(() =>
    {
        title.Value = LocalizationMgr.Get(titleKey);
        show();
    });

    void Confirm()
    {
        // A friend may also be listed among the latest receivers.
        var chosen = groups.SelectMany(group => group.Chosen).DistinctBy(person => person.Id)
            .Select(person => new UIWriteMail.Receiver { id = person.Id, name = person.Head.name })
            .ToList();
        var callBack = Args.CallBack;
        Close();
        callBack(chosen);
    }

    void ShowRecent()
    {
        var friends = new Section(
            LocalizationMgr.Get("CONTACTS_Contact"),
            LFriend.I.MyFriends.Select(friend => new UISendMailFilterPlayerInfo(friend.summary.playerId, friend.summary.head)));
        Show(recentPage, [friends]);

        List<long> latest = [.. LMailSendRecent.I.Ids];
        if (latest is [_, ..])
            AddSectionAbove(friends, "LC_MAIL_recent_contact", latest);
        else if (!friends.People.Any(CanSelect) && WorldSpeakers is [_, ..] speakers)
            AddSectionAbove(friends, "Chat_Channel_World", speakers);
    }

    /// <summary>Adds a section of other players above the friends, once their data has arrived.</summary>
    void AddSectionAbove(Section friends, string titleKey, List<long> ids)
    {
        // Hide the page until then. If the friends were shown first, they would be pushed down just as the player ticks one of them.
        page.Child("noneTip").Active = false;
        page.Child("scroll_view").Active = false;
        LUnifyPlayerInfoCache.I.GetUnifyPlayerInfosAsync(ids, infos =>
        {
            if (!IsShow || page != recentPage) return;

            var players = infos.OfType<UnifyPlayerInfo>().OrderBy(info => ids.IndexOf(info.ID))
                .Select(info => new UISendMailFilterPlayerInfo(info.ID, info.head));
            Show(recentPage, [new(LocalizationMgr.Get(titleKey), players), friends]);
        }, forceUpdate: true);
    }

    void ShowAlliance()
    {
        var ranks = Enumerable.Range(1, CUnionClass.Highest).Reverse().Select(MembersOf);
        Show(alliancePage, LPlayer.I.IsPlayerInUnion() ? ranks : [], keepsEmpty: true);
    }

    static Section MembersOf(int rank) => new(
        LocalizationMgr.Format("LC_UNION_class_n", rank),
        LAllianceMgr.I.GetUnionMembersWithClass(rank)
            .Select(member => new UISendMailFilterPlayerInfo(member.PlayerId, member.PlayerHead)));

    /// <param name="keepsEmpty">Whether to show sections without players.</param>
    void Show(SceneObject shownPage, IEnumerable<Section> content, bool keepsEmpty = false)
    {
        page = shownPage;
        var filled = content
            .Select(section => (section.Title, People: section.People.Where(CanSelect).ToList()))
            .Where(section => keepsEmpty || section.People is [_, ..])
            .ToList();

        groups = [];
        UIHelper.FillList(page.Child("scroll_view/view_port/content"), filled, (root, section) =>
        {
            var group = new PersonGroup(root);
            group.Show(section.Title, section.People);
            groups.Add(group);
        });
        page.Child("scroll_view").Active = filled is not [];
        page.Child("noneTip").Active = filled is [];
    }

    bool CanSelect(UISendMailFilterPlayerInfo person) =>
        person.Id != LPlayer.I.PlayerID && !Args.PlayersNotShow.Contains(person.Id);

    /// <summary>Players listed below a common title.</summary>
    sealed record Section(string Title, IEnumerable<UISendMailFilterPlayerInfo> People);

    /// <summary>Displays a section: its title with a checkbox for everyone, and a row for each player.</summary>
    sealed class PersonGroup(SceneObject root)
    {
        readonly Toggle all = root.Get<Toggle>("RankMark/CheckBox");
        readonly SceneObject rows = root.Child("ItemBox");
        List<UISendMailFilterPlayerInfo> people = [];

        public IEnumerable<UISendMailFilterPlayerInfo> Chosen => people.Where((_, i) => CheckBoxOf(i).On);

        public void Show(string title, List<UISendMailFilterPlayerInfo> shown)
        {
            people = shown;
            root.Get<Text>("RankMark/RankTitleText").Value = title;
            root.Get<Text>("RankMark/RankMemberAmount").Value = $"{people.Count}";
            root.Child("RankMark").OnClick(Fold);
            rows.Active = true;
            UIHelper.FillList(rows, people, ShowPerson);

            all.Show(false, SetAllChecked);
        }

        Toggle CheckBoxOf(int row) => rows.Children[row].Get<Toggle>("CheckBox");

        void ShowPerson(SceneObject row, UISendMailFilterPlayerInfo person)
        {
            row.Get<Text>("PlayerName").Value = UIHelper.PlainName(person.Head.name);
            new PlayerIconWidget(row.Child("Head_q5")).InitData(person.Head);
            row.Child("Head_q5").OnClick(() => UIOtherPlayerData.Open(person.Id, overPanels: true));

            var box = row.Get<Toggle>("CheckBox");
            box.Show(false, _ => Mark(all, Chosen.Count() == people.Count));
            row.OnClick(() => box.On = !box.On);
        }

        void Fold() => rows.Active = !rows.Active;

        /// <summary>Changes a checkbox without calling its handler.</summary>
        static void Mark(Toggle box, bool isOn) => box.Show(isOn, box.Changed);

        void SetAllChecked(bool isOn)
        {
            for (int i = 0; i < people.Count; i++) Mark(CheckBoxOf(i), isOn);
        }
    }
}

public sealed record UISendMailFilterPlayerInfo(long Id, UnifyPlayerHead Head);
