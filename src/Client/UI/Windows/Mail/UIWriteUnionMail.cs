namespace UI;

public sealed class UIWriteUnionMailData : PopupData;

/// <summary>Writes a letter to entire ranks of the player's alliance. The player's own rank determines the daily limit.</summary>
[OverTab(ALLIANCE)]
[Beside(typeof(UIChat))]
[CloseOn(TEventType.AllianceExiting)]
[Popup("Mail/uiUnionMail")]
public sealed class UIWriteUnionMail : LetterForm
{
    readonly HashSet<int> selectedRanks = [];
    int curSendTimes;

    [PopupField(Sheet)] ReceiverChips chips;
    [PopupField(Main + "sp_name_di/lab_name")] SkelninputField nameField;
    [PopupField(Main + "SelectClassPlayerRoot")] SceneObject ranks;
    [PopupField(Main + "SelectClassPlayerRoot/ScrollView")] ScrollViewPro classScrollView;

    /// <summary>The daily limit is checked first, so that the player learns of it before writing the letter.</summary>
    protected override string? Missing => SendRefusal ?? base.Missing ?? (Receivers is [] ? "MAIL_need_receiver" : null);

    static IReadOnlyList<CUnionClass> Ranks => CH<CUnionClass>.RawList();

    string? SendRefusal
    {
        get
        {
            int allowed = Ranks.FirstOrDefault(rank => rank.Class == LAllianceMgr.I.OwnClass)?.Mailtimes ?? 0;
            if (allowed < 1) return "ERRCODE_unionmailnotpermit";
            return curSendTimes >= allowed ? "ERRCODE_unionmailtimeslimit" : null;
        }
    }

    IEnumerable<CUnionClass> Chosen => Ranks.Where(rank => selectedRanks.Contains(rank.Class));

    long[] Receivers => [.. Chosen.SelectMany(OthersOf).Select(member => member.PlayerId)];

    protected override void OnLoad()
    {
        base.OnLoad();
        nameField.Enabled = false;
        chips.Hint = LocalizationMgr.Get("MAIL_need_receiver");
        sceneObject.Child(Main + "BtnAdd").OnClick(ShowRanks);
        ranks.Child("MaskBtn").OnClick(() => ranks.Active = false);
    }

    protected override void OnShown()
    {
        ranks.Active = false;
        selectedRanks.Clear();
        foreach (var rank in Ranks)
            if (OthersOf(rank) is [_, ..]) selectedRanks.Add(rank.Class);
        ShowChips();

        curSendTimes = 0;
        MessageMgr.RegisterMsg<SendUnionMailTimesAck>(this, answer => curSendTimes = answer.times);
        MessageMgr.Send(new SendUnionMailTimesReq());
        base.OnShown();
        titleField.Focus();
    }

    protected override Task<bool> SendLetter(string title, string text) =>
        LMail.I.SendMailReq(Receivers, title, text, MailAddrType.MailAddrUnion);

    static List<UnionMemberInfo> OthersOf(CUnionClass rank) =>
        [.. LAllianceMgr.I.GetUnionMembersWithClass(rank.Class).Where(member => member.PlayerId != LPlayer.I.PlayerID)];

    static string NameOf(CUnionClass rank) => LocalizationMgr.Format("UNION_class_n", rank.Class);

    void ShowRanks()
    {
        ranks.Active = true;
        classScrollView.SetRows(Ranks, ShowRank);
    }

    void ShowRank(SceneObject item, CUnionClass rank)
    {
        var tick = item.Child("Btn/On");
        item.Get<Text>("Name").Value = NameOf(rank);
        item.Get<Text>("Num").Value = $"{OthersOf(rank).Count}";
        tick.Active = selectedRanks.Contains(rank.Class);
        item.Child("Btn").OnClick(() =>
        {
            Choose(rank);
            tick.Active = selectedRanks.Contains(rank.Class);
        });
    }

    void Choose(CUnionClass rank)
    {
        if (!selectedRanks.Remove(rank.Class))
        {
            if (OthersOf(rank) is [])
                FloatTips.FloatKey("Union_Mail_No_Member");
            else
                selectedRanks.Add(rank.Class);
        }

        ShowChips();
    }

    void ShowChips() => chips.Show([.. Chosen], NameOf, Choose);
}
