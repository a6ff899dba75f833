namespace Logic;

// Answers to requests by members and officers. New values arrive with the notice about the alliance. The answers mainly tell windows
// whether the request succeeded.
public sealed partial class LAllianceMain
{
    /// <summary>Opens the alliance's home, which is a page of the chat.</summary>
    public static void ShowHome() => MainTabs.ShowAlliance();

    void RegisterAnswers()
    {
        RegisterMemberAnswers();
        RegisterSettingsAnswers();
        RegisterLeaderAnswers();

        TEventType[] changes =
        [
            TEventType.AllianceJoining, TEventType.AllianceExitSuccess,
            TEventType.AllianceNameChange, TEventType.AllianceNicknameChange, TEventType.AllianceFlagChange, TEventType.AllianceLangChange,
            TEventType.AllianceLeaderTransfer, TEventType.AllianceDisband,
        ];
        foreach (var change in changes)
            EventMgr.RegisterEvent(change, () => RankNewMgr.I.ReqAllianceRankData(), this);
    }

    void RegisterMemberAnswers()
    {
        MessageMgr.RegisterMsg<JoinUnionAck>(this, OnJoinUnionAck);
        MessageMgr.RegisterMsg<QuickJoinUnionAck>(this, OnQuickJoinUnionAck);
        MessageMgr.RegisterMsg<HandleUnionApplyAck>(this, OnHandleUnionApplyAck);
        MessageMgr.RegisterMsg<UnionMemberClassAdjustAck>(this, OnUnionMemberClassAdjustAck);
        MessageMgr.RegisterMsg<ClassApplyRecord>(this, OnClassApplyRecord);
        MessageMgr.RegisterMsg<RemoveUnionMemberAck>(this, OnRemoveUnionMemberAck);

        MessageMgr.RegisterMsg<UnionRecruitAck>(this, ack =>
        {
            if (Done(ack.errCode)) UIChatHelper.ShareRecruitToWorldChannel();
            EventMgr.FireEvent(TEventType.UnionRecruitAck, Done(ack.errCode), ack.lastTime);
        });

        MessageMgr.RegisterMsg<UnionMemberKickOutSettingInfoAck>(this, ack => AutoKickOutInfo = ack.settings, silentRefusal: true);
        MessageMgr.RegisterMsg<UnionMemberKickOutSettingAck>(this, ack =>
        {
            if (Done(ack.errCode)) AutoKickOutInfo = ack.settings;
            EventMgr.FireEvent(TEventType.UnionMemberKickOutSettingAck, Done(ack.errCode));
        });
    }

    void RegisterSettingsAnswers()
    {
        RegisterResultHandler<UpdateUnionNameAck>(isDone => EventMgr.FireEvent(TEventType.AllianceNameChange, isDone));
        RegisterResultHandler<UpdateUnionNickNameAck>(isDone => EventMgr.FireEvent(TEventType.AllianceNicknameChange, isDone));
        RegisterResultHandler<UpdateUnionFlagAck>(isDone => EventMgr.FireEvent(TEventType.AllianceFlagChange, isDone));
        RegisterResultHandler<UpdateUnionLangAck>(isDone => EventMgr.FireEvent(TEventType.AllianceLangChange, isDone));
        RegisterResultHandler<UpdateUnionManifestoAck>(isDone => EventMgr.FireEvent(TEventType.AllianceManifestoChange, isDone));
        RegisterResultHandler<UpdateUnionLimitLvAck>(isDone => EventMgr.FireEvent(TEventType.AllianceLimitLevelChange, isDone));
        RegisterResultHandler<UpdateUnionJoinConditionAck>(isDone => EventMgr.FireEvent(TEventType.AllianceJoinConditionChange, isDone));

        MessageMgr.RegisterMsg<UpdateUnionDescAck>(this, ack =>
        {
            if (Done(ack.errCode)) FloatTips.FloatKey("UNION_alliance_info_modify_succeed");
            EventMgr.FireEvent(TEventType.AllianceDescChange, Done(ack.errCode));
        });
    }

    void RegisterLeaderAnswers()
    {
        RegisterResultHandler<DisbandUnionAck>(isDone => EventMgr.FireEvent(TEventType.AllianceDisband, isDone));
        RegisterResultHandler<UnionLeaderTransferAck>(isDone => EventMgr.FireEvent(TEventType.AllianceLeaderTransfer, isDone));
        MessageMgr.RegisterMsg<UnionLeaderDismissAck>(this, ack =>
        {
            FloatTips.FloatKey(Done(ack.errCode) ? "Union_Impeach_Success" : "Union_Impeach_Failed");
            if (Done(ack.errCode)) EventMgr.FireEvent(TEventType.UnionLeaderDismissAck);
        }, silentRefusal: true);

        MessageMgr.RegisterMsg<UnionPromotionClassOpenAck>(this, ack =>
        {
            if (Done(ack.errCode)) Own.Promotion = ack.up;
            EventMgr.FireEvent(TEventType.UnionPromotionOpenAck, Done(ack.errCode));
        });
        MessageMgr.RegisterMsg<UnionPromotionPowerAck>(this, ack =>
        {
            if (Done(ack.errCode)) Own.Promotion = ack.up;
            EventMgr.FireEvent(TEventType.UnionPromotionPowerAck, Done(ack.errCode));
        });
    }

    /// <summary>Registers a handler for answers that only say whether the request succeeded.</summary>
    void RegisterResultHandler<T>(Action<bool> handler) where T : IResultMessage =>
        MessageMgr.RegisterMsg<T>(this, answer => handler(Done(answer.Result)));

    static bool Done(ErrCode err) => err == ErrCodeSuccess;

    void OnJoinUnionAck(JoinUnionAck answer)
    {
        bool isDone = Done(answer.errCode);
        if (isDone)
        {
            OnJoinAccepted(answer.unionID, isOnlyAsked: answer.isApply);
        }
        else
        {
            // Don't show the alliance's invitation again.
            LAllianceBeInvitedRecord.I.Invitations.RemoveAll(alliance => alliance.ID == answer.unionID);
        }

        EventMgr.FireEvent(TEventType.AllianceJoin, isDone, answer.unionID, answer.isApply);
    }

    /// <param name="isOnlyAsked">True if the alliance still has to accept the player.</param>
    void OnJoinAccepted(long unionId, bool isOnlyAsked)
    {
        LAllianceRecommend.I.UpdateUnionNeedApply(unionId, isOnlyAsked);
        if (isOnlyAsked)
        {
            FloatTips.FloatKey("Alliance_Application_Submit_Tips");
            LAllianceRecommend.I.UpdateRecommendUnionListApplied(unionId, isAdd: true);
        }

        // If the player applied from the list of alliances, it stays open.
        bool isAtList = isOnlyAsked && PopupManager.I.IsOnTop<UIAllianceList_q5>();
        if (isAtList || !ShouldOpenHome()) return;

        // The player may have found the alliance through a member's page, which would cover the alliance's home.
        PopupManager.I.ClearAllLayer();
        ShowHome();
    }

    void OnQuickJoinUnionAck(QuickJoinUnionAck answer)
    {
        if (answer.errCode == ErrCodeMatchedUnionNotFound)
            FloatTips.FloatKey("Alliance_Auto_Join_Cant_Find");
        if (answer is { errCode: ErrCodeSuccess, isCreated: false })
        {
            EventMgr.FireEvent(TEventType.AllianceJoin, true, answer.unionID, false);
            if (ShouldOpenHome()) ShowHome();
        }
    }

    void OnHandleUnionApplyAck(HandleUnionApplyAck answer)
    {
        bool isDone = Done(answer.errCode);
        if (isDone)
        {
            Applicants.RemoveAll(applicant => applicant.ID == answer.targetPlayerID);
            if (answer.isAgree && Own.Find(answer.targetPlayerID) is { } member)
                FloatTips.FloatMsg(LocalizationMgr.Format("UNION_member_jion_union", member.PlayerHead.name));
        }

        EventMgr.FireEvent(TEventType.AllianceAgree, isDone, answer.targetPlayerID, answer.isAgree);
    }

    void OnClassApplyRecord(ClassApplyRecord record)
    {
        if (officerApplicants.GetValueOrDefault(record.cfgID, []).SequenceEqual(record.applicants)) return;

        officerApplicants[record.cfgID] = record.applicants;
        EventMgr.FireEvent(TEventType.AllianceInfoChange);
    }

    void OnUnionMemberClassAdjustAck(UnionMemberClassAdjustAck answer)
    {
        bool isDone = Done(answer.errCode);
        if (isDone)
        {
            int place = Own.Members.FindIndex(member => member.PlayerId == answer.targetPlayerID);
            if (place >= 0) Own.Members[place] = Own.Members[place] with { ClassCfgId = answer.targetClassID };
            foreach (var applicants in officerApplicants.Values) applicants.Remove(answer.targetPlayerID);
        }

        EventMgr.FireEvent(TEventType.AllianceInfoChange);
        EventMgr.FireEvent(TEventType.AllianceMemberClassChange, isDone, answer.targetPlayerID, answer.targetClassID);
    }

    void OnRemoveUnionMemberAck(RemoveUnionMemberAck answer)
    {
        bool isDone = Done(answer.errCode);
        if (isDone) Own.Members.RemoveAll(member => member.PlayerId == answer.targetPlayerID);
        EventMgr.FireEvent(TEventType.AllianceMemberRemove, isDone, answer.targetPlayerID);
    }
}
