namespace UI;

public sealed class UIMaillData : PopupData
{
    /// <summary>Letter to open immediately.</summary>
    public MailData? openMailData;
}

/// <summary>The player's mail, with a tab for each category, and folders for frequent reports.</summary>
[OverTab(ALLIANCE)]
[Popup("Mail/ui1301Mail")]
public sealed partial class UIMail : HistoricPopupLayer
{
    const string Main = "content/centre_other/";
    const string Buttons = Main + "content/grid_btn1/";
    const string PersonalPage = "2";

    /// <summary>In seconds. Polls more often while the window is open, since the player may be waiting for a reply.</summary>
    const float PollInterval = 10;

    readonly List<MailTab> tabs = [];
    List<MailBoxCacheController> boxes = [];

    [PopupField("TopResource")] TopResourceWidget resources;
    [PopupField(Main + "canvas_yeqian/scroll_rect/Viewport/tabs")] SkelnTabGroup tabGroup;
    [PopupField(Main + "sp_line")] SceneObject emptyNotice;
    [PopupField(Main + "sp_line/Text")] Text emptyText;
    [PopupField(Buttons + "btn1")] SceneObject deleteButton;
    [PopupField(Buttons + "btn2")] SceneObject claimButton;
    [PopupField(Buttons + "btn2/UniformText")] UniformText claimLabel;
    [PopupField(Buttons + "sp_new_mail")] SceneObject writeButton;

    public override bool LFullScreen => true;

    public override bool PopBackEnabled => IsSeeThrough;

    public override bool IsSeeThrough => Screen.IsWide;

    static LMail Mail => LMail.I;

    protected override void OnLoad()
    {
        deleteButton.OnClick(() => ConfirmDelete([.. Done]), unless: () => Done.Any() ? null : "Mail_nothing_to_delete");
        claimButton.OnClick(ClaimAll);
        writeButton.OnClick(() => PopupManager.I.ShowPanel<UIWriteMail>(new UIWriteMailData()));
        BindSelection();

        foreach (var root in tabGroup.SceneObject.Children)
        {
            var tab = new MailTab(root);
            tabs.Add(tab);
            tabGroup.RegisterTab(tab.Tab);
            tab.Tab.AddTabClickEvent(() =>
            {
                ShowPage(tab);
                OpenLatest();
            });
        }

        InitList();
    }

    protected override void OnShown()
    {
        resources.SetData(null);
        Every(PollInterval, Mail.MailBoxListReq);
        ShowUnread();

        var requestedMail = (InitData as UIMaillData)?.openMailData;
        var first = GetInitialPage(requestedMail);
        tabGroup.SetDefaultTabOn(first.Tab);
        ShowPage(first);

        if (requestedMail != null)
            OpenMail(requestedMail);
        else
            RoutineMgr.DelayFrameCall(1, OpenLatest);
    }

    protected override void OnHidden() => resources.Clear();

    /// <summary>
    /// The page with the requested letter or, failing that, one with unread letters, or else the last page that was open.
    /// </summary>
    MailTab GetInitialPage(MailData? requestedMail) =>
        tabs.Find(tab => requestedMail != null && tab.Boxes.Any(box => box.m_MailType == requestedMail.Box))
        ?? tabs.Find(tab => tab.Boxes.Any(box => box.NumUnreadMail > 0))
        ?? tabs.Find(tab => tab.Tab.TabTag == Mail.CurrentMailBoxPage)
        ?? tabs.Find(tab => tab.Tab.TabTag == PersonalPage)!;

    void ShowPage(MailTab tab)
    {
        Mail.CurrentMailBoxPage = tab.Tab.TabTag;
        boxes = [.. tab.Boxes];
        bool isSent = Holds(MailBoxTypeSent);
        emptyText.Value = LocalizationMgr.Get(isSent ? "Mail_none_sent" : Holds(MailBoxTypeCollect) ? "Mail_none_kept" : "Mail_tip");
        writeButton.Active = isSent;

        foreach (var entry in boxes.SelectMany(box => box.MailHeads)) entry.mIsExpand = false;
        RefreshList(toTop: true);
        SetSelectionMode(false);
        ShowButtons();
    }

    [PopupEvent(TEventType.MailListChange)]
    void OnListChanged(IEnumerable<MailBoxType> changed)
    {
        if (!changed.Any(Holds)) return;

        RefreshList(toTop: false);
        ShowButtons();
    }

    [PopupEvent(TEventType.MailAttachmentChange)]
    void OnClaimed()
    {
        FloatTips.FloatKey("ERRCODE_uniongifttreasureboxallget");
        RefreshList(toTop: false);
        ShowButtons();
    }

    [PopupEvent(TEventType.NumMailUnreadChanged)]
    void ShowUnread()
    {
        foreach (var tab in tabs) tab.ShowUnread();
        ShowButtons();
    }

    void ShowButtons()
    {
        bool hasMail = boxes.Exists(box => box.NumLocalMail > 0);
        emptyNotice.Active = !hasMail;
        selectButton.Active = hasMail;
        deleteButton.Active = hasMail;
        if (!hasMail && IsSelecting) SetSelectionMode(false);

        claimButton.Active = boxes.Exists(box => box.LocalMailHaveAttachmentOrUnRead);
        claimLabel.Text = LocalizationMgr.Get(Holds(MailBoxTypePersonal) ? "Mail_Read_All_Btn" : "Mail_Receive_All");
    }

    /// <summary>Whether the current page shows the given mailbox.</summary>
    bool Holds(MailBoxType type) => boxes.Exists(box => box.m_MailType == type);

    /// <summary>Ids of letters that have been read and have nothing left to claim. Starred letters aren't included.</summary>
    IEnumerable<long> Done => boxes.SelectMany(box => box.Mails)
        .Where(mail => mail is { isRead: true, isStar: false, HasUnclaimedGifts: false }).Select(mail => mail.mailID);

    void ClaimAll()
    {
        foreach (var box in boxes.Where(box => box.LocalMailHaveAttachmentOrUnRead))
            Mail.GetAttachmentAllReq(box.m_MailType, claimButton.Transform);
    }

    /// <summary>A tab. Its tag lists its mailboxes, and the last of them provides the number of unread letters.</summary>
    sealed class MailTab(SceneObject root)
    {
        readonly SceneObject dot = root.Child("Tip");
        readonly Text number = root.Get<Text>("Tip/Text");

        public SkelnTab Tab { get; } = root.Get<SkelnTab>();

        public IEnumerable<MailBoxCacheController> Boxes =>
            ConvertUtils.GetIntsFromString(Tab.TabTag).Select(id => Mail.GetMailBoxCacheController((MailBoxType)id))
                .OfType<MailBoxCacheController>();

        public void ShowUnread()
        {
            int unread = Boxes.LastOrDefault()?.NumUnreadMail ?? 0;
            number.Value = $"{unread}";
            dot.Active = unread > 0;
        }
    }
}
