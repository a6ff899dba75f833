namespace UI;

// A player who was reported too often can read, but not write.
public sealed partial class UIChat
{
    [PopupEvent(TEventType.OnImMuted)]
    void SayWhetherMuted()
    {
        bool isMuted = LSocialReportMgr.I.ImIReported;
        input.SetInputeable(!isMuted);
        if (isMuted) FloatTips.FloatMsg(ChatInput.MuteNotice);
    }

    [PopupEvent(TEventType.CancelMyMute)]
    void OnMuteEnded() => input.SetInputeable(true);
}
