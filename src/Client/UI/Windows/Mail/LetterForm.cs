using System.Text;

namespace UI;

/// <summary>The sheet on which a letter is written. Each kind of letter says to whom it goes.</summary>
public abstract class LetterForm : HistoricPopup
{
    protected const string Sheet = "content/centre_other", Main = Sheet + "/";
    const string TextArea = Main + "sp_di/panel_list/";

    /// <summary>In bytes, as the mail service counts.</summary>
    protected const int LongestTitle = 100, LongestText = 2000;

    /// <summary>The letter that is leaving. Whoever closes the sheet meanwhile finds it there again, and mustn't send it twice.</summary>
    (string For, string Title, string Text)? leaving;

    /// <summary>What was written and not sent is kept, since a click on a letter in the list closes the sheet beside it.</summary>
    (string For, string Title, string Text) draft = ("", "", "");

    [PopupField(Main + "sp_input_title_di/input_title")] protected SkelninputField titleField;
    [PopupField(TextArea + "sp_input_describe_di")] protected SkelninputField textField;

    /// <summary>The written text, which scrolls when it is long. A tap on it goes on writing.</summary>
    [PopupField(TextArea + "sp_input_describe_show")] SceneObject writtenText;
    [PopupField(TextArea + "sp_input_describe_show/lab_describe")] Text writtenWords;
    [PopupField(Main + "btn_send")] SceneObject sendButton;

    /// <summary>The key that says what keeps the letter from being sent; null when nothing does.</summary>
    protected virtual string? Missing =>
        string.IsNullOrWhiteSpace(titleField.Value) ? "MAIL_need_title"
        : string.IsNullOrWhiteSpace(textField.Value) ? "MAIL_neet_content"
        : null;

    /// <summary>To whom the opener writes and about what; the draft of another letter has no place there.</summary>
    protected virtual string Purpose => "";

    (string For, string Title, string Text) Written => (Purpose, titleField.Value, textField.Value);

    protected override void OnLoad()
    {
        sendButton.OnClick(Send, unless: () => leaving == Written ? "" : Missing);

        titleField.Check = (text, _, typed) => Fits(text, typed, LongestTitle);
        titleField.Ended = text => titleField.Value = text.Trim();

        textField.Check = (text, _, typed) => Fits(text, typed, LongestText);
        textField.Changed = OnTextChanged;
        textField.Ended = text => ShowWritten(text != "");
        writtenText.OnClick(() =>
        {
            ShowWritten(false);
            textField.Focus();
        });
    }

    protected override void OnShown()
    {
        bool hasDraft = draft.For == Purpose;
        titleField.Value = hasDraft ? draft.Title : "";
        textField.Value = hasDraft ? draft.Text : "";
        ShowWritten(textField.Value != "");
    }

    protected override void OnHidden() => draft = Written;

    protected virtual void OnTextChanged(string text) { }

    /// <summary>True once the letter is on its way.</summary>
    protected abstract Task<bool> SendLetter(string title, string text);

    /// <summary>Sends the letter. The sheet stays until it has left, so that a failure loses no words.</summary>
    protected virtual async void Send()
    {
        if (!OwnName.IsChosenOrAsk(Send)) return;

        var sent = Written;
        leaving = sent;
        bool hasLeft = await MessageMgr.Await(SendLetter(titleField.Value.Trim(), textField.Value));
        if (leaving == sent) leaving = null;
        if (hasLeft && draft == sent) draft = ("", "", "");

        // The player may have begun another letter meanwhile.
        if (!IsShow || !hasLeft || Written != sent) return;

        textField.Value = "";
        titleField.Value = "";
        Close();
    }

    void ShowWritten(bool isWritten)
    {
        writtenWords.Value = textField.Value;
        textField.SceneObject.Active = !isWritten;
        writtenText.Active = isWritten;
    }

    static char Fits(string text, char typed, int most) => Encoding.UTF8.GetByteCount(text + typed) <= most ? typed : '\0';
}
