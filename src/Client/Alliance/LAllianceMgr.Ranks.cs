namespace Logic;

// Who rises and falls in the player's alliance.
public sealed partial class LAllianceMgr
{
    /// <summary>The highest rank that a member can be given. Only the leader stands above it.</summary>
    public const int HighestGivenRank = 4;

    public static bool CanRise(UnionMemberInfo member) => member.Cls < HighestGivenRank;

    /// <summary>Does nothing for a rank that nobody can be given.</summary>
    public void SetClass(long playerId, int rank)
    {
        if (rank is >= 1 and <= HighestGivenRank) UnionMemberClassAdjustReq(playerId, CUnionClass.IdOf(rank));
    }

    /// <summary>Takes the place of a leader who has been away for long enough. While he is online he isn't away.</summary>
    public void ReplaceLeader()
    {
        if (GetUnionMembersWithId(GetUnionLeaderId()) is not { } leader)
        {
            D.Error("not find leaderId ={0}", GetUnionLeaderId());
            return;
        }

        if (GetMemberClassInfo() is not { } own) return;

        long needed = TableSet.Current.SecondsToReplaceLeader(leader.CityLevel, own.ImpeachTimes);
        long away = leader.IsOnline ? 0 : (GameTime.Time - leader.LogoutTs) / 1000;
        if (away < needed)
        {
            FloatTips.FloatMsg(LocalizationMgr.Format("Union_Impeach_NeedTimes", $"R{own.Class}", needed / 3600));
            return;
        }

        MessageMgr.SendOnce(new UnionLeaderDismissReq());
    }
}
