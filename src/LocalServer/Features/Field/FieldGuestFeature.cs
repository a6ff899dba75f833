using Cfg;

namespace LocalServer;

/// <summary>
/// Who else comes to a visit of the merge field: monsters with purses or gifts, a hero on loan, double speed, or another season. One a
/// visit, free.
/// </summary>
sealed class FieldGuestFeature(TableSet tables, AssetFeature assets, FieldHeroFeature heroes, SkinFeature skins)
{
    /// <summary>Guests come from the second visit on: the first has enough to show by itself.</summary>
    const int FirstVisitWithGuest = 2;

    const int FirstVisitWithTrial = 3;

    /// <summary>Guests come after this many levels.</summary>
    const int LevelsBefore = 2;

    /// <summary>The types of the offers that are guests, as <see cref="CEvents"/> numbers them.</summary>
    enum Kind
    {
        /// <summary>Monsters with purses: so many as Param1 says.</summary>
        Coins = 2,

        /// <summary>A hero on loan, whose row Param1 names.</summary>
        Hero = 3,

        /// <summary>Double speed.</summary>
        Speed = 6,

        /// <summary>Another season, whose row Param1 names.</summary>
        Scene = 7,

        /// <summary>Monsters with gifts: so many as Param1 says, each with the reward in Param2.</summary>
        Gifts = 8,
    }

    /// <summary>Called when a level of the visit is over.</summary>
    /// <param name="played">The number of the level in this visit, from 1.</param>
    internal void LevelOver(Player player, int played)
    {
        var field = player.Field;
        if (played != LevelsBefore || field.Visits < FirstVisitWithGuest || field.HadGuest) return;

        field.HadGuest = true;
        bool isForTrial = field.Visits >= FirstVisitWithTrial && field.Visits % 2 == 1;
        if (isForTrial && heroes.OfferTrial(player)) return;

        Offer(player, Choose(player).Id);
    }

    public void Offer(Player player, int offer)
    {
        player.Field.Guest = offer;
        player.Field.PaidOffer = 0;
        player.Field.GiftsTaken = 0;
        player.Send(new AdEventNtf { CfgId = offer });
    }

    /// <summary>
    /// The player lets a guest in or leaves him. For monsters the answer comes at the level's end, and tells how many have fallen.
    /// </summary>
    internal AdEventEndAck Answer(Player player, AdEventEndReq request)
    {
        if (player.Field.Guest != request.cfgId || !player.Field.IsOpen || tables.Find<CEvents>(request.cfgId) is not { } row)
            return new() { err = request.succ ? ErrCodeConditionFailed : ErrCodeSuccess, cfgID = request.cfgId };

        player.Field.Guest = 0;
        if (request.succ && (Kind)row.Type == Kind.Coins)
            Pay(player, Math.Clamp(request.param, 0, row.Param1));
        return new() { cfgID = request.cfgId };
    }

    /// <summary>A monster with a gift has fallen. Null when there is none: then somebody only wants to look at a reward.</summary>
    public MakeRewardAck? TakeGift(Player player, int rewardId)
    {
        var field = player.Field;
        if (!field.IsOpen || tables.Find<CEvents>(field.Guest) is not { } row) return null;
        if ((Kind)row.Type != Kind.Gifts || row.Param2 != rewardId) return null;
        if (field.GiftsTaken >= row.Param1) return ErrCodeConditionFailed;

        field.GiftsTaken++;
        var gifts = assets.Grant(player, new Amount(AssetType.ItemReward, rewardId, 1));
        return new() { assets = [.. gifts] };
    }

    /// <summary>Guests take turns. None brings a hero or a look that the player has.</summary>
    CEvents Choose(Player player)
    {
        var all = tables.All<CEvents>().Where(row => Enum.IsDefined((Kind)row.Type));
        List<CEvents> guests = [.. all.Where(row => !IsOwn(player, row))];
        return guests[player.Field.Visits % guests.Count];
    }

    bool IsOwn(Player player, CEvents row) => (Kind)row.Type switch
    {
        Kind.Hero => HasHeroOf(player, tables.Get<CR8Hero>(row.Param1).MutexId),
        Kind.Scene => skins.Has(player, tables.Get<CR8Sence>(row.Param1)),
        _ => false,
    };

    bool HasHeroOf(Player player, int family) => player.Heroes.All.Any(hero => tables.FamilyOf(hero) == family);

    /// <summary>Pays for fallen guests as for monsters of that level. A boss has thirty times that, which isn't for guests.</summary>
    void Pay(Player player, int fallen)
    {
        const int levelsBeforeBoss = CR8Stage.LevelsOfVisit - 1;
        int level = Math.Min(player.Field.Level, player.Field.FirstLevel + levelsBeforeBoss - 1);
        var wave = Cfg.C.CR8Stage.GetComposeList(level, tables)[0];
        long gold = fallen * (long)wave.MonsterGold;
        if (gold == 0) return;

        player.Field.Balance += gold;
        assets.Grant(player, Amount.Gold(gold));
    }
}
