using Game.Config;

namespace LocalServer;

/// <summary>The rules by which members of an alliance are promoted automatically, or removed for being absent.</summary>
sealed class MemberRuleFeature(
    World world, AllianceBookFeature book, AllianceFeature alliances, PresenceFeature presence, MembershipFeature members,
    RankFeature ranks)
{
    public UnionPromotionClassOpenAck SetPromotionEnabled(Player player, UnionPromotionClassOpenReq request)
    {
        var alliance = ChangePromotion(player, request.unionClassCfgID, rule => rule.IsOn = request.conditionIsOpen, out var err);
        return alliance == null ? new() { errCode = err } : new() { up = AllianceFeature.RulesOf(alliance) };
    }

    public UnionPromotionPowerAck SetPromotionPower(Player player, UnionPromotionPowerReq request)
    {
        var alliance = ChangePromotion(player, request.classID, rule => rule.Power = Math.Max(0, request.power), out var err);
        return alliance == null ? new() { errCode = err } : new() { up = AllianceFeature.RulesOf(alliance) };
    }

    Alliance? ChangePromotion(Player player, int rankRow, Action<PromotionRule> change, out ErrCode err)
    {
        int rank = CUnionClass.RankOf(rankRow);
        var alliance = alliances.OpenFor(player, AlliancePermissionEnum.Promotion, out err);
        if (alliance != null && rank is < PromotionRule.FirstRank or > PromotionRule.LastRank) err = ErrCodeUnionClassIDError;
        if (err != ErrCodeSuccess) return null;

        change(alliance!.Promotions.GetOrAdd(rank));
        Apply(alliance);
        alliances.Notify(alliance);
        return alliance;
    }

    public UnionMemberKickOutSettingInfoAck ListAbsenceRules(Player player, UnionMemberKickOutSettingInfoReq request) =>
        book.AllianceOf(player.Id) is { } alliance
            ? new() { settings = AbsenceRulesOf(alliance) }
            : new() { errCode = ErrCodePlayerNotInUnion };

    public UnionMemberKickOutSettingAck SetAbsenceRules(Player player, UnionMemberKickOutSettingReq request)
    {
        if (alliances.OpenFor(player, AlliancePermissionEnum.AutoKickOut, out var err) is not { } alliance) return err;

        foreach (var (rank, requested) in request.settings.Where(setting => setting.Key is >= 1 and <= AbsenceRule.LastRank))
        {
            alliance.Absences[rank] =
                new AbsenceRule { IsOn = requested.enable, Hours = Math.Max(requested.hours, MetaConfig.Auto_Kickout_Time_Setting[0]) };
        }

        return new() { settings = AbsenceRulesOf(alliance) };
    }

    static Dictionary<int, UnionKickSetting> AbsenceRulesOf(Alliance alliance)
    {
        Dictionary<int, UnionKickSetting> settings = [];
        for (int rank = 1; rank <= AbsenceRule.LastRank; rank++)
        {
            var rule = alliance.Absences.GetValueOrDefault(rank) ?? new();
            settings[rank] = new() { rank = rank, enable = rule.IsOn, hours = rule.Hours };
        }

        return settings;
    }

    /// <summary>
    /// Promotes members who meet the rule for the next rank, and removes those who have been absent too long. Returns true if anything has
    /// changed.
    /// </summary>
    public bool Apply(Alliance alliance)
    {
        bool hasChanged = false;
        long now = world.NowMilliseconds;
        foreach (var member in alliance.Members.Where(member => member.Rank < Member.LeaderRank).ToArray())
        {
            if (ShouldPromote(alliance, member))
            {
                ranks.AssignRank(member, member.Rank + 1);
                hasChanged = true;
            }

            if (IsAwayTooLong(alliance, member, now))
            {
                members.RemoveMember(alliance, member.Id, wasRemoved: true);
                hasChanged = true;
            }
        }

        return hasChanged;
    }

    bool ShouldPromote(Alliance alliance, Member member)
    {
        int next = member.Rank + 1;
        if (member.IsHeldBack || next >= Member.LeaderRank) return false;
        if (alliance.Promotions.GetValueOrDefault(next) is not { IsOn: true } rule) return false;

        return alliances.PowerOf(member.Id) >= rule.Power && ranks.HasFreeSlot(alliance, next);
    }

    /// <summary>For a member who was admitted while offline, the absence is counted from then on.</summary>
    bool IsAwayTooLong(Alliance alliance, Member member, long now)
    {
        if (alliance.Absences.GetValueOrDefault(member.Rank) is not { IsOn: true } rule) return false;

        var (isOnline, lastSeen) = presence.Of(member);
        return !isOnline && now - Math.Max(lastSeen, member.Since) >= rule.Hours * TimeSpan.MillisecondsPerHour;
    }
}
