namespace Logic;

/// <summary>An alliance with all details: either the player's own, or the other alliance they viewed last.</summary>
public sealed class AllianceInfo
{
    /// <summary>0 for none.</summary>
    public long Id { get; set; }

    /// <summary>The tag, which is shown in brackets before names.</summary>
    public string NickName { get; set; } = "";
    public string Name { get; set; } = "";

    /// <summary>The announcement to its members.</summary>
    public string Desc { get; set; } = "";

    /// <summary>The alliance's description for other players.</summary>
    public string Manifesto { get; set; } = "";

    /// <summary>Packed; <see cref="LAllianceMgr.UnionFlag2Table"/> unpacks it.</summary>
    public uint Flag { get; set; }

    /// <summary>A key of <see cref="LAllianceMgr.LanCfgMap"/>.</summary>
    public int Lang { get; set; }

    /// <summary>The castle level that new members need.</summary>
    public int LimitLv { get; set; } = 1;

    /// <summary>Whether players must apply to join.</summary>
    public bool NeedApply { get; set; }

    public long Power { get; set; }
    public int PowerRank { get; set; }
    public long UraniumGauge { get; set; }
    public int Num => Members.Count;
    public int MaxNum { get; set; }
    public bool IsFull => Num >= MaxNum;
    public long LeaderId { get; set; }
    public UnifyPlayerHead? LeaderHead { get; set; }
    public string LeaderName => LeaderHead?.name ?? "";

    /// <summary>The members in the server's order.</summary>
    public List<UnionMemberInfo> Members { get; set; } = [];

    /// <summary>All positions, by their rows.</summary>
    public Dictionary<int, UnionOfficialInfo> Officials { get; } = [];

    public UnionPromotion? Promotion { get; set; }

    /// <summary>Server time in milliseconds at which the alliance will be disbanded; 0 if that isn't planned.</summary>
    public long disbandTimestamp { get; set; }

    public UnionMemberInfo? Find(long playerId) => Members.Find(member => member.PlayerId == playerId);

    public UnionInfo ToUnionInfo() => new()
    {
        ID = Id,
        nickName = NickName,
        name = Name,
        power = Power,
        powerRank = PowerRank,
        num = Num,
        maxNum = MaxNum,
        desc = Desc,
        manifesto = Manifesto,
        needApply = NeedApply,
        lang = Lang,
        flag = Flag,
        leaderID = LeaderId,
        leaderHead = LeaderHead,
        leaderName = LeaderName,
        limitLv = LimitLv,
        uraniumGauge = UraniumGauge,
    };
}

/// <summary>A member of an alliance, as shown in lists.</summary>
public sealed record UnionMemberInfo
{
    public long PlayerId { get; init; }
    public UnifyPlayerHead PlayerHead { get; init; } = new();

    /// <summary>The row of the member's rank.</summary>
    public int ClassCfgId { get; init; }

    /// <summary>The rank from 1 to 5; 0 for one without a row.</summary>
    public int Cls => CH<CUnionClass>.I(ClassCfgId)?.Class ?? 0;

    public long Power { get; init; }
    public long Kill { get; init; }
    public long CityLevel { get; init; }
    public bool IsOnline { get; init; }

    /// <summary>Server time in milliseconds.</summary>
    public long LogoutTs { get; init; }

    /// <summary>The score by which a list ranks the member; 0 in other lists.</summary>
    public long Score { get; init; }
}

/// <summary>A position and its holder.</summary>
public sealed class UnionOfficialInfo(CUnionPosition row)
{
    public CUnionPosition data => row;
    public UnionMemberInfo? identity { get; set; }
}

/// <summary>Alliances to choose from.</summary>
/// <param name="Applied">The alliances that the player has asked to join.</param>
public sealed record UnionInfoEx(UnionInfoType type, List<UnionInfo> List, List<long> Applied);

public enum UnionInfoType { Recommand, Search }
