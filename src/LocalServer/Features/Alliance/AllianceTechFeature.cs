using Cfg;
using Game.Config;

namespace LocalServer;

/// <summary>
/// The technologies of an alliance, which give every member a bonus. Once donations have filled a technology's bar, an officer can start
/// the research, and when that ends the technology rises by one level.
/// </summary>
sealed class AllianceTechFeature(
    TableSet tables, AllianceBookFeature book, AllianceFeature alliances, AssetFeature assets, PropertyFeature properties)
{
    /// <summary>Row of the donation points. Donating gold costs one of them; they regenerate.</summary>
    const int DonationPoint = 11171005;

    /// <summary>How many donations a lucky one counts as.</summary>
    const int LuckyMultiplier = 2, VeryLuckyMultiplier = 5;

    /// <summary>Probabilities of lucky donations.</summary>
    const double LuckyChance = .1, VeryLuckyChance = .02;

    public const AlliancePermissionEnum ResearchPermission = AlliancePermissionEnum.UnionAuthorityResearchUnionTech;

    public UnionTechAck List(Player player, UnionTechReq request) => book.AllianceOf(player.Id) is { } alliance
        ? new() { techs = [.. OpenGroupsOf(alliance).Select(group => Describe(alliance, group))] }
        : new() { err = ErrCodePlayerNotInUnion };

    public UnionTechDonateR8Ack Donate(Player player, UnionTechDonateR8Req request)
    {
        if (book.OpenAllianceOf(player.Id) is not { } alliance) return ErrCodePlayerNotInUnion;
        if (CheckUpgradable(alliance, request.groupId).Fails(out var err)) return err;
        if (IsFull(alliance, request.groupId)) return ErrCodeUnionTechPointResearchMax;

        var row = RowOf(alliance, request.groupId);
        if (assets.TryPay(player, PriceOf(row, request.dTyp)).Fails(out err)) return err;

        int multiple = DrawMultiplier(player);
        Add(alliance, row, alliance.Find(player.Id)!, multiple);
        assets.Grant(player, [new Amount(AssetType.Vm, CfgConst.AllianceCoinId, row.GetContribution * multiple)]);
        player.Raise(new DonationMade());
        Notify(alliance, [row.GroupId], except: player);
        return new() { tech = Describe(alliance, row.GroupId), multiple = multiple };
    }

    /// <summary>Draws how many donations the player's current one counts as.</summary>
    static int DrawMultiplier(Player player)
    {
        player.AllianceLife.Donations++;
        double luck = FixedDice.Roll("donation", player.Id, player.AllianceLife.Donations);
        if (luck < VeryLuckyChance) return VeryLuckyMultiplier;
        return luck < VeryLuckyChance + LuckyChance ? LuckyMultiplier : 1;
    }

    public ResearchUnionTechAck Research(Player player, ResearchUnionTechReq request)
    {
        if (alliances.OpenFor(player, ResearchPermission, out var err) is not { } alliance) return err;
        if (CheckUpgradable(alliance, request.groupId).Fails(out err)) return err;
        if (!IsFull(alliance, request.groupId)) return ErrCodeUnionTechDonateNotFull;

        Start(alliance, request.groupId, player.NowMilliseconds);
        Notify(alliance, [request.groupId], except: player);
        player.Raise(new AllianceWorkScheduled());
        return new() { tech = Describe(alliance, request.groupId) };
    }

    public RecommendUnionTechAck Recommend(Player player, RecommendUnionTechReq request)
    {
        const AlliancePermissionEnum right = AlliancePermissionEnum.UnionAuthorityRecommendUnionTech;
        if (alliances.OpenFor(player, right, out var err) is not { } alliance) return err;
        if (!OpenGroupsOf(alliance).Contains(request.groupId)) return ErrCodeUnionTechLocked;

        alliance.Techs.GetOrAdd(request.groupId).IsRecommended = request.isRecommend;
        Notify(alliance, [request.groupId], except: player);
        return new() { tech = Describe(alliance, request.groupId) };
    }

    public void OnSummingProperties(Player player, SummingProperties sum)
    {
        if (book.AllianceOf(player.Id) is not { } alliance) return;

        foreach (int group in alliance.Techs.Keys)
        {
            if (RowOf(alliance, group) is { Level: > 0 } row)
                sum.Add(row.AddBuffProperty, row.AddBuffPropertyValue);
        }
    }

    public void OnJoined(Player player, JoinedAlliance _) => properties.Refresh(player);

    public void OnLeft(Player player, LeftAlliance _) => properties.Refresh(player);

    /// <summary>Returns the groups whose conditions are met.</summary>
    public IEnumerable<int> OpenGroupsOf(Alliance alliance)
    {
        return tables.All<CUnionTechList>().Select(group => group.Id).Where(IsOpen);

        bool IsOpen(int group)
        {
            var first = tables.Get<CUnionTech>(TableSet.AllianceTechId(group, 0));
            return first.TechConditionID.All(condition => HasReached(alliance, condition));
        }
    }

    /// <summary>Returns the open groups that have a higher level and aren't being researched.</summary>
    public IEnumerable<int> UpgradableGroupsOf(Alliance alliance) =>
        OpenGroupsOf(alliance).Where(group => StateOf(alliance, group).ResearchEnds == 0 && HasNext(alliance, group));

    /// <summary>Whether all technologies of the player's alliance have reached their highest level, so that none takes donations.</summary>
    public bool HasCompletedTechs(Player player) =>
        book.AllianceOf(player.Id) is { } alliance && tables.All<CUnionTechList>().All(group => !HasNext(alliance, group.Id));

    bool HasReached(Alliance alliance, int tech)
    {
        var row = tables.Get<CUnionTech>(tech);
        return alliance.Techs.GetValueOrDefault(row.GroupId)?.Level >= row.Level;
    }

    bool HasNext(Alliance alliance, int group) =>
        tables.Find<CUnionTech>(TableSet.AllianceTechId(group, StateOf(alliance, group).Level + 1)) != null;

    public bool IsFull(Alliance alliance, int group) => MissingDonations(alliance, group) <= 0;

    /// <summary>Returns how many donations are needed to fill the bar.</summary>
    public double MissingDonations(Alliance alliance, int group)
    {
        var row = RowOf(alliance, group);
        return (row.NeedExp - StateOf(alliance, group).Experience) / (double)row.GetExp;
    }

    ErrCode CheckUpgradable(Alliance alliance, int group)
    {
        if (!OpenGroupsOf(alliance).Contains(group)) return ErrCodeUnionTechLocked;
        if (!HasNext(alliance, group)) return ErrCodeUnionTechReachMaxLv;
        if (StateOf(alliance, group).ResearchEnds != 0) return ErrCodeUnionTechResearching;
        return ErrCodeSuccess;
    }

    /// <summary>Returns the price of a donation. Donating gold also costs a donation point.</summary>
    static Amount[] PriceOf(CUnionTech row, DonateType type) => type == DonateTypeDiamond
        ? [.. row.UpgradeCost02]
        : [.. row.UpgradeCost01, new Amount(AssetType.Recover, DonationPoint, 1)];

    /// <summary>Records a donation, which may count as several.</summary>
    public static void Add(Alliance alliance, CUnionTech row, Member donor, int multiple)
    {
        var state = alliance.Techs.GetOrAdd(row.GroupId);
        state.Experience = Math.Min(row.NeedExp, state.Experience + row.GetExp * multiple);
        donor.Donated += row.GetContribution * multiple;
    }

    public void Start(Alliance alliance, int group, long time) =>
        alliance.Techs.GetOrAdd(group).ResearchEnds = time + RowOf(alliance, group).NeedTime * TimeSpan.MillisecondsPerSecond;

    public void Notify(Alliance alliance, IEnumerable<int> groups, Player? except = null)
    {
        var notice = new UnionTechNtf { tech = [.. groups.Select(group => Describe(alliance, group))] };
        foreach (var player in alliances.OnlinePlayersIn(alliance))
            if (player != except) player.Send(notice);
    }

    static UnionTechR8 Describe(Alliance alliance, int group)
    {
        var state = StateOf(alliance, group);
        return new()
        {
            groupId = group,
            level = state.Level,
            exp = state.Experience,
            timeStamp = state.ResearchEnds,
            isRecommend = state.IsRecommended,
        };
    }

    /// <summary>Returns the state of a technology for reading only. One that hasn't been started is in its initial state.</summary>
    public static AllianceTech StateOf(Alliance alliance, int group) => alliance.Techs.GetValueOrDefault(group) ?? new();

    public CUnionTech RowOf(Alliance alliance, int group) =>
        tables.Get<CUnionTech>(TableSet.AllianceTechId(group, StateOf(alliance, group).Level));
}

/// <summary>The player has donated to a technology.</summary>
sealed record DonationMade : PlayerEvent;

/// <summary>The progress of a technology.</summary>
sealed class AllianceTech
{
    public int Level { get; set; }

    /// <summary>Experience from donations towards the next level.</summary>
    public long Experience { get; set; }

    /// <summary>In milliseconds; 0 if it isn't being researched.</summary>
    public long ResearchEnds { get; set; }

    public bool IsRecommended { get; set; }
}
