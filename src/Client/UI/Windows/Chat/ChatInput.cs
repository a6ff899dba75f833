namespace UI;

/// <summary>The row to write in. What can't be sent stays there.</summary>
public sealed class ChatInput(SceneObject root) : UIWidgetBase(root)
{
    /// <summary>In widths of a small letter.</summary>
    public const int ChatChannelInputLimit = 280;

    [PopupField("inputRoot/row/lab_describe")] SkelninputField m_InputField;
    [PopupField("inputRoot/row/UnInputeableObj")] Text _unInputeableTxt;
    [PopupField("btn_send")] SceneObject _sendBtnObj;
    [PopupField("btn_send_world")] SceneObject _sendBtnObjWorld;

    /// <summary>Takes what the player has written, and says whether it has gone out.</summary>
    public Func<string, bool> Sending { get; set; } = _ => false;

    /// <summary>An empty channel takes the row away.</summary>
    public void Open(string channelId, bool isCrossServer)
    {
        rootObj.Active = channelId != "";
        _sendBtnObj.Active = !isCrossServer;
        _sendBtnObjWorld.Active = isCrossServer;
    }

    /// <summary>A muted player reads here until when.</summary>
    public void SetInputeable(bool active)
    {
        m_InputField.SceneObject.Active = active;
        _unInputeableTxt.SceneObject.Active = !active;
        if (!active) _unInputeableTxt.Value = MuteNotice;
    }

    public void Write(string words) => m_InputField.Value += words;

    public void Empty() => m_InputField.Value = "";

    public static string MuteNotice => LocalizationMgr.Format("Player_Message_Report_Notice", "", LSocialReportMgr.I.FormateMuteTime);

    protected override void OnInit()
    {
        m_InputField.Changed = KeepShort;
        m_InputField.Entered = Send;
        _sendBtnObj.OnClick(Send);
        rootObj.Child("btn_voice").Active = false;
    }

    void KeepShort(string text)
    {
        if (UIHelper.LimitStringWithDisplayLength(text, ChatChannelInputLimit, out string? limited)) m_InputField.Value = limited ?? "";
    }

    void Send()
    {
        if (LSocialReportMgr.I.ImIReported)
        {
            FloatTips.FloatMsg(LocalizationMgr.Format("Player_Message_Report_Text", LSocialReportMgr.I.FormateHoursTime));
            return;
        }

        if (Sending(UIChatHelper.TryGetPosInput(m_InputField.Value))) Empty();
    }
}
