using System.Text;

namespace UI;

/// <summary>Base class for windows in which a letter is written. Derived classes determine the receivers.</summary>
public abstract class LetterForm : HistoricPopup
{
    protected const string Sheet = "content/centre_other", Main = Sheet + "/";
    const string TextArea = Main + "sp_di/panel_list/";

    /// <summary>In bytes of UTF-8. The mail service counts characters instead, so its limits are never stricter.</summary>
    protected const int MaxTitleLength = 100, MaxTextLength = 2000;

    /// <summary>
    /// The letter that is being sent. If the window is reopened meanwhile, the letter is still there but must not be sent twice.
    /// </summary>
    (string For, string Title, string Text)? sending;

    /// <summary>The unsent letter. It is kept, since clicking a letter in the list closes this window beside it.</summary>
    (string For, string Title, string Text) draft = ("", "", "");

    [PopupField(Main + "sp_input_title_di/input_title")] protected SkelninputField titleField;
    [PopupField(TextArea + "sp_input_describe_di")] protected SkelninputField textField;

    /// <summary>Read-only view of the text, which scrolls if it is long. Clicking it continues editing.</summary>
    [PopupField(TextArea + "sp_input_describe_show")] SceneObject readOnlyView;
    [PopupField(TextArea + "sp_input_describe_show/lab_describe")] Text readOnlyText;
    [PopupField(Main + "btn_send")] SceneObject sendButton;

    /// <summary>Text key of the reason why the letter can't be sent; null if it can.</summary>
    protected virtual string? Missing =>
        string.IsNullOrWhiteSpace(titleField.Value) ? "MAIL_need_title"
        : string.IsNullOrWhiteSpace(textField.Value) ? "MAIL_neet_content"
        : null;

    /// <summary>Identifies the receiver and subject set by the caller. A draft is only restored for the same purpose.</summary>
    protected virtual string Purpose => "";

    (string For, string Title, string Text) Written => (Purpose, titleField.Value, textField.Value);

    protected override void OnLoad()
    {
        sendButton.OnClick(Send, unless: () => sending == Written ? "" : Missing);

        titleField.Check = (text, _, typed) => FilterInput(text, typed, MaxTitleLength);
        titleField.Ended = text => titleField.Value = text.Trim();

        textField.Check = (text, _, typed) => FilterInput(text, typed, MaxTextLength);
        textField.Changed = OnTextChanged;
        textField.Ended = text => ShowReadOnly(text != "");
        readOnlyView.OnClick(() =>
        {
            ShowReadOnly(false);
            textField.Focus();
        });
    }

    protected override void OnShown()
    {
        bool hasDraft = draft.For == Purpose;
        titleField.Value = hasDraft ? draft.Title : "";
        textField.Value = hasDraft ? draft.Text : "";
        ShowReadOnly(textField.Value != "");
    }

    protected override void OnHidden() => draft = Written;

    protected virtual void OnTextChanged(string text) { }

    /// <summary>Returns true once the letter has been sent.</summary>
    protected abstract Task<bool> SendLetter(string title, string text);

    /// <summary>Sends the letter. The window stays open until this has succeeded, so that no text is lost on failure.</summary>
    protected virtual async void Send()
    {
        if (!OwnName.EnsureChosen(Send)) return;

        var sent = Written;
        sending = sent;
        bool hasLeft = await MessageMgr.Await(SendLetter(titleField.Value.Trim(), textField.Value));
        if (sending == sent) sending = null;
        if (hasLeft && draft == sent) draft = ("", "", "");

        // The player may have started another letter in the meantime.
        if (!IsShow || !hasLeft || Written != sent) return;

        textField.Value = "";
        titleField.Value = "";
        Close();
    }

    void ShowReadOnly(bool isWritten)
    {
        readOnlyText.Value = textField.Value;
        textField.SceneObject.Active = !isWritten;
        readOnlyView.Active = isWritten;
    }

    static char FilterInput(string text, char typed, int maxBytes) => Encoding.UTF8.GetByteCount(text + typed) <= maxBytes ? typed : '\0';
}
