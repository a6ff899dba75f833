using System.Text;

namespace UI;

public sealed class UIReplyMailData : PopupData
{
    public required MailData Mail;
}

/// <summary>Writes a reply, with the original letter below it.</summary>
[Popup("Mail/ui1305Mail")]
public sealed class UIReplyMail : LetterForm
{
    const string Quote = Main + "canvas/scroll_view/content/cont_text_describe/";

    [PopupField(Main + "sp_name_di/lab_name")] SkelninputField nameField;
    [PopupField(Main + "sp_name_di/lab_name/txt_name")] Text writer;
    [PopupField(Main + "BtnAdd")] SceneObject addButton;
    [PopupField(Main + "lab_num")] Text size;
    [PopupField(Main + "canvas")] SceneObject quote;
    [PopupField(Quote + "lab_title")] Text quotedTitle;
    [PopupField(Quote + "lab_time")] Text quotedTime;
    [PopupField(Quote + "lab_describe")] Text quotedText;

    MailData Mail => ((UIReplyMailData)InitData!).Mail;

    protected override string Purpose => $"{Mail.mailID}";

    protected override void OnShown()
    {
        base.OnShown();
        nameField.Enabled = false;
        addButton.Active = false;
        size.SceneObject.Active = true;
        quote.Active = true;

        MailFormatter.FormatTitle(Mail.title, out string title, out string subhead);
        writer.Value = title;
        quotedTitle.Value = subhead;
        quotedTime.Value = Mail.formatTime;
        if (titleField.Value == "") titleField.Value = subhead;

        var first = Mail.content.items.FirstOrDefault();
        quotedText.Value = first == null
            ? ""
            : MailFormatter.FormatMailText(first.text, Mail.title.mailCfgID, MailFormatter.TextType.Content);
        OnTextChanged(textField.Value);
    }

    protected override void OnTextChanged(string text) => size.Value = $"{Encoding.UTF8.GetByteCount(text)}/{MaxTextLength}";

    protected override Task<bool> SendLetter(string title, string text) => LMail.I.SendMailReq([Mail.from.id], title, text);
}
