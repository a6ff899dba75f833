namespace Logic;

// Promotions and demotions in the player's alliance.
public sealed partial class LAllianceMgr
{
    /// <summary>The highest rank that can be assigned to a member. Only the leader's is higher.</summary>
    public const int MaxAssignableRank = 4;

    public static bool CanBePromoted(UnionMemberInfo member) => member.Cls < MaxAssignableRank;

    /// <summary>Does nothing if the rank can't be assigned.</summary>
    public void SetClass(long playerId, int rank)
    {
        if (rank is >= 1 and <= MaxAssignableRank) UnionMemberClassAdjustReq(playerId, CUnionClass.IdOf(rank));
    }

    /// <summary>
    /// Makes the player the leader if the current one has been offline for long enough. Otherwise, a toast says how long that is.
    /// </summary>
    public void TakeOverLeadership()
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
