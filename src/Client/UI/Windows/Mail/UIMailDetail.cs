namespace UI;

public class UIMailDetailPara : PopupData
{
    public required MailData mailData;
}

/// <summary>A letter with its text, attachments and possible actions.</summary>
[Beside(typeof(UIMail))]
[Popup("Mail/uiMailDetail")]
public sealed class UIMailDetail : HistoricPopup
{
    const string Main = "content/centre_other/";
    const float Sheet = 1230, TallSheet = 1560;

    MailModuleViews views = null!;
    OpenLetter letter = null!;

    [PopupField("content")] SceneObject sheet;
    [PopupField(Main + "content/canvas/scroll_view/content")] SceneObject content;
    [PopupField(Main + "content/canvas/scroll_view")] ScrollArea scroll;
    [PopupField(Main + "content/MailTitleParent/MailTitle")] SkelnRichText titleText;
    [PopupField(Main + "content/MailTime")] Text timeText;
    [PopupField(Main + "content/MailType")] Text boxText;
    [PopupField(Main + "btn_receive")] SceneObject claimButton;
    [PopupField(Main + "btn_receive/Text")] Text claimLabel;
    [PopupField(Main + "btn_resendmail")] SceneObject replyButton;
    [PopupField("content/translate")] SceneObject translateButton;

    public override bool PopBackEnabled => true;

    MailData Mail => letter.Mail;

    /// <summary>
    /// Whether another player wrote the letter, possibly in a foreign language. The game's own letters are always localized.
    /// </summary>
    bool HasPlayerText =>
        Mail.IsFromPlayer && Mail.from.id != LPlayer.I.PlayerID
        && Mail.content.items.Exists(module => module.text?.args.Exists(arg => arg.type == MailTextArgTypeString) == true);

    IEnumerable<TextTranslate> Translations => views.Words.Prepend(titleText).Select(text => text.SceneObject.GetOrAdd<TextTranslate>());

    string BoxKey => Mail.Box switch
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
        letter = new(
            previous: sceneObject.Child("pre"), next: sceneObject.Child("next"), keep: sceneObject.Child(Main + "btn_keep"),
            keptMark: sceneObject.Child(Main + "btn_keep/Kept"), delete: sceneObject.Child(Main + "btn_del"),
            close: () => Close(), SwitchTo);
        replyButton.OnClick(Reply);
        translateButton.OnClick(Translate);
        titleText.OnHrefClick = (target, id) => MailLinks.Follow(target, id, mayLeaveGame: false);
    }

    protected override void OnShown()
    {
        FitSheet();
        Show(((UIMailDetailPara)InitData!).mailData);
    }

    protected internal override void OnDataUpdated(object? data) => OnShown();

    protected override void OnHidden() => letter.Hide();

    /// <summary>On a wide screen, makes the window as tall as the mail list beside it.</summary>
    [PopupEvent(TEventType.ScreenLayoutChanged)]
    void FitSheet() => sheet.RectTransform.Size = sheet.RectTransform.Size with { Y = Screen.IsWide ? TallSheet : Sheet };

    void Show(MailData mail)
    {
        letter.Show(mail);

        MailFormatter.FormatTitle(mail.title, out string title, out string subhead);
        titleText.Value = EmojiPacks.Draw(subhead != "" ? subhead : title);
        timeText.Value = mail.IsFromPlayer && subhead != "" ? $"{mail.formatTime}  {title}" : mail.formatTime;
        views.Show(mail);

        foreach (var translation in Translations) translation.ResetTranslation();
        scroll.Normalized = new(0, 1);

        // Set the handler for each letter, or the button would still be waiting for the previous letter's gifts.
        claimButton.OnClick(Claim, unless: () => mail.isGetAttachment ? "ERRCODE_uniongifttreasureboxallget" : null);
        ShowState();
    }

    [PopupEvent(TEventType.MailListChange)]
    void OnListChanged()
    {
        if (letter.IsDeleted)
        {
            Close();
            return;
        }

        letter.ShowButtons();
        ShowState();
    }

    [PopupEvent(TEventType.MailAttachmentChange)]
    void ShowState()
    {
        claimButton.Active = Mail.haveAttachment;
        claimLabel.Value = LocalizationMgr.Get(Mail.isGetAttachment ? "Gift_monthcard_btn_02" : "Mail_Receive_All");
        replyButton.Active = Mail.IsFromPlayer && Mail.from.id != LPlayer.I.PlayerID;
        boxText.Value = LocalizationMgr.Get(BoxKey);
    }

    void Claim()
    {
        LMail.I.GetAttachmentReq(Mail.mailID, claimButton.Transform);
        GameAudio.PlayAudio(AudioID.Claim);
    }

    void Reply()
    {
        MailFormatter.FormatTitle(Mail.title, out _, out string subject);
        UIWriteMail.WriteTo(new UIWriteMail.Receiver { id = Mail.from.id }, subject);
    }

    void Translate()
    {
        var pending = Translations.Where(translation => !translation.Translated).ToList();
        int failures = 0;
        foreach (var translation in pending) translation.Translate(failed: OnTranslationFailed);

        void OnTranslationFailed()
        {
            if (++failures == pending.Count)
                FloatTips.FloatKey(HasPlayerText ? "Mail_no_translation" : "Common_own_language");
        }
    }

    /// <summary>Shows the previous or next letter in this window, unless it is a report with its own window.</summary>
    void SwitchTo(MailData next)
    {
        if (UIMail.IsBattleReport(next))
        {
            Close();
            UIMail.OpenMail(next);
            return;
        }

        UIMail.CloseReportDetails();
        Show(next);
        if (!next.isRead) LMail.I.ReadMailReq(next);
    }
}
