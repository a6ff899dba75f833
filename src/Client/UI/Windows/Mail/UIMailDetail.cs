namespace UI;

public class UIMailDetailPara : PopupData
{
    public required MailData mailData;
}

/// <summary>One letter: its words, what it brings, and what can be done with it.</summary>
[Beside(typeof(UIMail))]
[Popup("Mail/uiMailDetail")]
public sealed class UIMailDetail : HistoricPopup
{
    const string Main = "content/centre_other/";
    const float Sheet = 1230, TallSheet = 1560;

    MailModuleViews views = null!;
    MailData mail = null!;

    [PopupField("content")] SceneObject sheet;
    [PopupField(Main + "content/canvas/scroll_view/content")] SceneObject content;
    [PopupField(Main + "content/canvas/scroll_view")] ScrollArea scroll;
    [PopupField(Main + "content/MailTitleParent/MailTitle")] SkelnRichText titleText;
    [PopupField(Main + "content/MailTime")] Text timeText;
    [PopupField(Main + "content/MailType")] Text boxText;
    [PopupField(Main + "btn_receive")] SceneObject claimButton;
    [PopupField(Main + "btn_receive/Text")] Text claimLabel;
    [PopupField(Main + "btn_resendmail")] SceneObject answerButton;
    [PopupField(Main + "btn_del")] SceneObject deleteButton;
    [PopupField(Main + "btn_keep")] SceneObject keepButton;
    [PopupField(Main + "btn_keep/Kept")] SceneObject keptMark;
    [PopupField("pre")] SceneObject previousButton;
    [PopupField("next")] SceneObject nextButton;
    [PopupField("content/translate")] SceneObject translateButton;

    /// <summary>The letter that is open.</summary>
    public static MailData? Shown
    {
        get;
        private set
        {
            field = value;
            EventMgr.FireEvent(TEventType.OpenEntryChanged);
        }
    }

    public override bool PopBackEnabled => true;

    /// <summary>The game itself speaks the reader's language; other players may not.</summary>
    bool IsInWritersWords =>
        mail.IsFromPlayer && mail.from.id != LPlayer.I.PlayerID
        && mail.content.items.Exists(module => module.text?.args.Exists(arg => arg.type == MailTextArgTypeString) == true);

    IEnumerable<TextTranslate> Translations => views.Words.Prepend(titleText).Select(text => text.SceneObject.GetOrAdd<TextTranslate>());

    /// <summary>A letter has its neighbours in the box that holds it, wherever its template would put it.</summary>
    MailBoxCacheController? Box => LMail.I.GetMailBoxCacheController(mail.Box);

    string BoxKey => mail.Box switch
    {
        MailBoxTypeCollect => "MAIL_label_collect",
        MailBoxTypePersonal => "MAIL_label_personal",
        MailBoxTypeSent => "MAIL_label_sent",
        MailBoxTypeReport or MailBoxTypeFoldReport => "MAIL_label_report",
        MailBoxTypeUnion => "MAIL_label_community",
        _ => "MAIL_label_system",
    };

    protected override void OnLoad()
    {
        views = new(content);
        answerButton.OnClick(Answer);
        deleteButton.OnClick(Delete);
        keepButton.OnClick(() => LMail.I.ToggleKept(mail));
        translateButton.OnClick(Translate);
        previousButton.OnEachClick(() => Step(-1));
        nextButton.OnEachClick(() => Step(1));
        titleText.OnHrefClick = (target, id) => MailLinks.Follow(target, id, mayLeaveGame: false);
    }

    protected override void OnShown()
    {
        FitSheet();
        Show(((UIMailDetailPara)InitData!).mailData);
    }

    protected internal override void OnRefill(object? data) => OnShown();

    protected override void OnHidden() => Shown = null;

    /// <summary>Makes the sheet as tall as the list of letters where it stands beside it.</summary>
    [PopupEvent(TEventType.ScreenArranged)]
    void FitSheet() => sheet.RectTransform.Size = sheet.RectTransform.Size with { Y = Screen.IsWide ? TallSheet : Sheet };

    void Show(MailData shown)
    {
        mail = shown;
        Shown = shown;

        MailFormatter.FormatTitle(mail.title, out string title, out string subhead);
        titleText.Value = EmojiPacks.Draw(subhead != "" ? subhead : title);
        timeText.Value = mail.IsFromPlayer && subhead != "" ? $"{mail.formatTime}  {title}" : mail.formatTime;
        views.Show(mail);

        foreach (var translation in Translations) translation.Forget();
        scroll.Normalized = new(0, 1);

        // Bound anew for each letter, or the button would still wait for the gifts of the last one.
        claimButton.OnClick(Claim, unless: () => mail is { isGetAttachment: true } ? "ERRCODE_uniongifttreasureboxallget" : null);
        ShowState();
    }

    /// <summary>Closes the letter when it was deleted, which the list beside it can do, too.</summary>
    [PopupEvent(TEventType.MailListChange)]
    void OnListChanged()
    {
        if (LMail.I.Find(mail.mailID) == null)
            Close();
        else
            ShowState();
    }

    [PopupEvent(TEventType.MailAttachmentChange)]
    void ShowState()
    {
        claimButton.Active = mail.haveAttachment;
        claimLabel.Value = LocalizationMgr.Get(mail.isGetAttachment ? "Gift_monthcard_btn_02" : "Mail_Receive_All");
        answerButton.Active = mail.IsFromPlayer && mail.from.id != LPlayer.I.PlayerID;
        deleteButton.Active = mail.canDel && !mail.isStar;
        keptMark.Active = mail.isStar;
        boxText.Value = LocalizationMgr.Get(BoxKey);

        int place = Box?.GetMailListIndex(mail.mailID) ?? -1;
        previousButton.Active = place > 0;
        nextButton.Active = place >= 0 && place < Box!.NumLocalMail - 1;
    }

    void Claim()
    {
        LMail.I.GetAttachmentReq(mail.mailID, claimButton.Transform);
        GameAudio.PlayAudio(AudioID.Claim);
    }

    void Answer()
    {
        MailFormatter.FormatTitle(mail.title, out _, out string subject);
        UIWriteMail.WriteTo(new UIWriteMail.Receiver { id = mail.from.id }, subject);
    }

    void Translate()
    {
        var asked = Translations.Where(translation => !translation.Translated).ToList();
        int failures = 0;
        foreach (var translation in asked) translation.Translate(failed: OnFailed);

        void OnFailed()
        {
            if (++failures == asked.Count)
                FloatTips.FloatKey(IsInWritersWords ? "Mail_no_translation" : "Common_own_language");
        }
    }

    void Delete()
    {
        if (mail.HasGiftsWaiting)
        {
            FloatTips.FloatKey("Mail_Reward_Cant_Delete");
            return;
        }

        LMail.I.DelMailReq([mail.mailID]);
        Close();
    }

    /// <summary>Turns to a neighbour, which takes this letter's place, unless it is a report with a window of its own.</summary>
    void Step(int direction)
    {
        var box = Box!;
        int place = box.GetMailListIndex(mail.mailID) + direction;
        if (place < 0 || place >= box.NumLocalMail) return;

        var next = box.Mails[place];
        if (UIMail.IsBattleReport(next))
        {
            Close();
            UIMail.OpenMail(next);
            return;
        }

        UIMail.CloseStory();
        Show(next);
        if (!next.isRead) LMail.I.ReadMailReq(next);
    }
}
