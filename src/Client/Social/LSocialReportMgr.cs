namespace Logic;

/// <summary>Reports about other players, the player's own mute after too many reports, and the players they have blocked.</summary>
public sealed class LSocialReportMgr : SessionIns<LSocialReportMgr>
{
    readonly HashSet<long> reported = [];

    /// <summary>End of the mute in server time (milliseconds); 0 if there was none.</summary>
    long myMuteTime;

    /// <summary>Whether the player is muted.</summary>
    public bool ImIReported => LeftMuteTimeStamp > 0;

    /// <summary>Remaining time in milliseconds.</summary>
    public long LeftMuteTimeStamp => Math.Max(0, myMuteTime - GameTime.Time);

    /// <summary>Remaining time of the mute as hours, minutes and seconds; "0" if there is none.</summary>
    public string FormateHoursTime
    {
        get
        {
            var left = TimeSpan.FromMilliseconds(LeftMuteTimeStamp);
            return left > TimeSpan.Zero ? $"{(int)left.TotalHours}:{left.Minutes}:{left.Seconds}" : "0";
        }
    }

    /// <summary>End of the mute in local time.</summary>
    public string FormateMuteTime => UIHelper.GetLocalDateTime(myMuteTime);

    public void Init()
    {
        MessageMgr.RegisterMsg<PlayerMuteAck>(this, OnReported);
        MessageMgr.RegisterMsg<PlayerMuteRecordAck>(this, answer => reported.UnionWith(answer.players));
        MessageMgr.RegisterMsg<PlayerMuteStatusAck>(this, answer => Mute(answer.unmuteTime));
        MessageMgr.RegisterMsg<ChatMuteNtf>(this, notice => Mute(notice.unmuteTime));
    }

    public void ReqBasicMsg()
    {
        MessageMgr.Send(new PlayerMuteStatusReq());
        MessageMgr.Send(new PlayerMuteRecordReq());
        MessageMgr.Send(new PlayerChatBlockListReq());
    }

    /// <summary>Asks for confirmation first.</summary>
    public void ReportPlayer(long playerID, string name)
    {
        if (EverReportPlayer(playerID))
        {
            FloatTips.FloatKey("ErrCodeReportDuplicate");
        }
        else
        {
            UIHelper.OpenConfirmPop(() => ReqReportPlayer(playerID),
                title: LocalizationMgr.Get("Player_Message_Report_Btn"),
                content: LocalizationMgr.Format("Player_Message_Report_Confirm", name));
        }
    }

    public bool EverReportPlayer(long playerID) => reported.Contains(playerID);

    /// <summary>Blocks or unblocks a player.</summary>
    public void BlockPlayer(long playerID)
    {
        if (IsPlayerBlocked(playerID))
            ReqCancelBlockPlayer(playerID);
        else
            ReqBlockPlayer(playerID);
    }

    public void ReqBlockPlayer(long playerID)
    {
        if (CheckIsOpen(SwitchConfig.MUTE_SWITCH)) LFriend.ChangeBlackList(playerID, ChatBlockAction.ChatBlockAdd);
    }

    public void ReqCancelBlockPlayer(long playerID) => LFriend.ChangeBlackList(playerID, ChatBlockAction.ChatBlockRm);

    public bool IsPlayerBlocked(long playerID) => LFriend.I.IsBlack(playerID);

    void ReqReportPlayer(long playerID)
    {
        if (CheckIsOpen(SwitchConfig.REPORT_SWITCH)) MessageMgr.Send(new PlayerMuteReq { targetId = playerID });
    }

    static bool CheckIsOpen(int function)
    {
        bool isOpen = LSwitchMgr.I.IsFunctionOpen(function);
        if (!isOpen) FloatTips.FloatKey("DIZI_30");
        return isOpen;
    }

    void OnReported(PlayerMuteAck answer)
    {
        if (answer.err != ErrCodeSuccess) return;

        reported.Add(answer.targetId);
        FloatTips.FloatKey("Player_Message_Report_Success");
        EventMgr.FireEvent(TEventType.OnReportPlayerAck, answer);
    }

    void Mute(long until)
    {
        myMuteTime = until;
        if (!ImIReported) return;

        FrameUpdateMgr.RegisterPerSecondFunListUpdate(this, _ => EndMute());
        EventMgr.FireEvent(TEventType.OnImMuted);
    }

    void EndMute()
    {
        if (ImIReported) return;

        FrameUpdateMgr.UnregisterPerSecondFunListUpdate(this);
        EventMgr.FireEvent(TEventType.CancelMyMute);
    }
}
