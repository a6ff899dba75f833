namespace Logic;

// Requests to the server.
public sealed partial class LAllianceMgr
{
    /// <summary>Requests an alliance's data, which arrives with <see cref="TEventType.AllianceInfoDetail"/>.</summary>
    public void UnionReq(long unionId)
    {
        if (unionId < 1) return;

        MessageMgr.Send(new UnionReq { unionID = unionId });
        if (unionId == LPlayer.I.UnionID) MessageMgr.Send(new UnionMemberKickOutSettingInfoReq());
    }

    /// <returns>False if the player is already in an alliance. A toast tells them so.</returns>
    public bool JoinUnionReq(long unionId, bool isShowUIChat = true)
    {
        if (LPlayer.I.IsPlayerInUnion())
        {
            FloatTips.FloatKey("Union_Already_Have_Tip");
            return false;
        }

        Main.JoinUnionReq(unionId, isShowUIChat);
        return true;
    }

    public void QuicklyJoinUnionReq() => Main.RequestAndOpenHome(new QuickJoinUnionReq());
    public void QuitUnionReq() => MessageMgr.SendOnce(new QuitUnionReq());
    public void DisbandUnionReq() => MessageMgr.SendOnce(new DisbandUnionReq());
    public void ReqUnionRecruit() => MessageMgr.SendOnce(new UnionRecruitReq());
    public void PlayerBeUnionInvitedRecordReq() => MessageMgr.Send(new PlayerBeUnionInvitedRecordReq());

    public void UnionInviteReq(long playerId, bool isBatch = false) =>
        MessageMgr.SendOnce(new UnionInviteReq { targetPlayerID = playerId, batch = isBatch });

    public void HandleUnionApplyReq(long playerId, bool isAgree) =>
        MessageMgr.SendOnce(new HandleUnionApplyReq { targetPlayerID = playerId, isAgree = isAgree });

    public void RemoveUnionMemberReq(long playerId) => MessageMgr.SendOnce(new RemoveUnionMemberReq { targetPlayerID = playerId });
    public void UnionLeaderTransferReq(long playerId) => MessageMgr.SendOnce(new UnionLeaderTransferReq { targetPlayerID = playerId });

    public void UpdateUnionNameReq(string name) => MessageMgr.Send(new UpdateUnionNameReq { name = name });
    public void UpdateUnionNickNameReq(string tag) => MessageMgr.Send(new UpdateUnionNickNameReq { name = tag });
    public void UpdateUnionDescReq(string text) => MessageMgr.Send(new UpdateUnionDescReq { desc = text });
    public void UpdateUnionManifestoReq(string text) => MessageMgr.Send(new UpdateUnionManifestoReq { manifesto = text });
    public void UpdateUnionLevelReq(int level) => MessageMgr.Send(new UpdateUnionLimitLvReq { level = level });
    public void UpdateUnionFlagReq(uint flag) => MessageMgr.Send(new UpdateUnionFlagReq { flag = flag });
    public void UpdateUnionLangReq(int lang) => MessageMgr.Send(new UpdateUnionLangReq { lang = lang });
    public void UpdateUnionJoinConditionReq(bool needApply) => MessageMgr.Send(new UpdateUnionJoinConditionReq { needApply = needApply });

    /// <param name="classId">The row id of the rank.</param>
    public void UnionMemberClassAdjustReq(long playerId, int classId) =>
        MessageMgr.SendOnce(new UnionMemberClassAdjustReq { targetPlayerID = playerId, targetClassID = classId });

    public void ReqUnionPromotionOpen(bool isOpen, int cls) =>
        MessageMgr.Send(new UnionPromotionClassOpenReq { unionClassCfgID = CUnionClass.IdOf(cls), conditionIsOpen = isOpen });

    public void ReqUnionPromotionPower(int cls, long power) =>
        MessageMgr.Send(new UnionPromotionPowerReq { classID = CUnionClass.IdOf(cls), power = power });

    public void ReqUnionMemberKickOutSetting(Dictionary<int, UnionKickSetting> settings) =>
        MessageMgr.Send(new UnionMemberKickOutSettingReq { settings = settings });

    /// <summary>Reminds a member that the alliance needs them.</summary>
    public void ReqUnionMemberMessagePush(long playerId) =>
        MessageMgr.Send(new UnionMemberMessagePushReq { targetId = playerId, typ = UnionMemberMessagePushType.PUSH_ONLINE });
}
