namespace UI;

// Actions on a member.
public sealed partial class UIAllianceMain
{
    /// <summary>Rank to which the holder of a position is demoted. They lose the position as well.</summary>
    const int RankAfterDismissal = 3;

    void OnTapped(UnionMemberInfo member, SceneObject portrait)
    {
        if (member.PlayerId == LPlayer.I.PlayerID) return;

        // For members of another alliance, only the profile is available.
        if (Other != null)
        {
            UIOtherPlayerData.Open(member.PlayerId, overPanels: true);
            return;
        }

        var manager = LAllianceMgr.I;
        PopupManager.I.ShowDialog<UIAllianceOperationPop>(new UIAllianceOperationPopData
        {
            IsLeader = manager.IsUnionLeader(),
            MemberLv = manager.OwnClass,
            Target = member,
            TargetIsLeader = member.PlayerId == manager.GetUnionLeaderId(),
            TargetOfficialLv = manager.getUnionOfficialInfoById(member.PlayerId)?.data.Id ?? 0,
            trans = portrait,
            OnOpClick = type => Do(type, member),
        });
    }

    void Do(AllianceMemberOperationType type, UnionMemberInfo member)
    {
        members.SavePosition();
        long id = member.PlayerId;
        string name = UIHelper.PlainName(member.PlayerHead.name);
        switch (type)
        {
            case AllianceMemberOperationType.MEMBER_INFO:
                UIOtherPlayerData.Open(id, overPanels: true);
                break;

            case AllianceMemberOperationType.SEND_MESSAGE:
                Close();
                UIWriteMail.WriteTo(new UIWriteMail.Receiver { id = id, name = member.PlayerHead.name });
                break;

            case AllianceMemberOperationType.UP:
                LAllianceMgr.I.SetClass(id, member.Cls + 1);
                break;

            case AllianceMemberOperationType.Down:
                LAllianceMgr.I.SetClass(id, member.Cls - 1);
                break;

            case AllianceMemberOperationType.DISMISS:
                Ask("UNION_member_fire_title", LocalizationMgr.Format("UNION_are_you_sure_want_to_cancel_his_position", name), () =>
                    LAllianceMgr.I.SetClass(id, RankAfterDismissal));
                break;

            case AllianceMemberOperationType.TRANSFER:
                TransferLeadershipTo(member);
                break;

            case AllianceMemberOperationType.KICK:
                Remove(member);
                break;

            case AllianceMemberOperationType.Fire:
                RemovePosition(id, name);
                break;

            case AllianceMemberOperationType.Impeach:
                LAllianceMgr.I.TakeOverLeadership();
                break;
        }
    }

    internal static void TransferLeadershipTo(UnionMemberInfo member) =>
        ConfirmFor(member, "UNION_member_transfer_leader", "UNION_are_you_sure_want_to_transfer_the_ally",
            () => LAllianceMgr.I.UnionLeaderTransferReq(member.PlayerId));

    internal static void Remove(UnionMemberInfo member) =>
        ConfirmFor(member, "UNION_member_remove_title", "UNION_are_you_sure_want_to_move_him_out_league",
            () => LAllianceMgr.I.RemoveUnionMemberReq(member.PlayerId));

    /// <summary>Promotes a member by one rank, or demotes them if they already have the highest that can be assigned.</summary>
    internal static void PromoteOrDemote(UnionMemberInfo member)
    {
        int step = LAllianceMgr.CanBePromoted(member) ? 1 : -1;
        LAllianceMgr.I.SetClass(member.PlayerId, member.Cls + step);
    }

    static void ConfirmFor(UnionMemberInfo member, string title, string question, Action confirmed) =>
        Ask(title, LocalizationMgr.Format(question, UIHelper.PlainName(member.PlayerHead.name)), confirmed);

    static void Ask(string title, string question, Action confirmed) =>
        UIMsgBox.Warn(LocalizationMgr.Get(title), question, confirmed, EMsgBoxType.two);

    static void RemovePosition(long playerId, string name)
    {
        if (LAllianceMgr.I.getUnionOfficialInfoById(playerId) is not { } position) return;

        string office = position.data.Name;
        string question = LocalizationMgr.Format("Union_Position_Remove_official_confirmation", name, office);
        UIMsgBox.Push(
            EMsgBoxType.one, LocalizationMgr.Get("Union_Position_Official_Position"), question,
            new(LocalizationMgr.Get("MENU_confirm_cap"), Take));

        void Take() => MessageMgr.Send(new UnionSetOfficialReq { targetID = playerId }, answer =>
        {
            if (answer is UnionSetOfficialAck { errCode: ErrCodeSuccess })
                FloatTips.FloatMsg(LocalizationMgr.Format("Union_Position_Cancellatio_Official_Posts", name, office));
        });
    }
}
