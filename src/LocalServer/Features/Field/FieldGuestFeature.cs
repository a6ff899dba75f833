using Cfg;

namespace LocalServer;

/// <summary>
/// Special guests during a visit to the merge field: monsters with gold or gifts, a hero on loan, double speed, or another season.
/// </summary>
sealed class FieldGuestFeature(TableSet tables, AssetFeature assets, FieldHeroFeature heroes, SkinFeature skins)
{
    /// <summary>Guests appear from the second visit on, because the first one has enough to show without them.</summary>
    const int FirstVisitWithGuest = 2;

    const int FirstVisitWithTrial = 3;

    /// <summary>The guest appears after this level of the visit, counted from 1.</summary>
    const int LevelsBeforeGuest = 2;

    /// <summary>The types of offers that are guests, numbered as in <see cref="CEvents"/>.</summary>
    enum Kind
    {
        /// <summary>Monsters with gold. Param1 is their number.</summary>
        Coins = 2,

        /// <summary>A hero on loan. Param1 is the row.</summary>
        Hero = 3,

        /// <summary>Double speed.</summary>
        Speed = 6,

        /// <summary>Another season. Param1 is the row.</summary>
        Scene = 7,

        /// <summary>Monsters with gifts. Param1 is their number, Param2 the reward for each.</summary>
        Gifts = 8,
    }

    /// <summary>Offers a guest if one is due after this level.</summary>
    /// <param name="played">Number of the level in this visit, from 1.</param>
    internal void FinishLevel(Player player, int played)
    {
        var field = player.Field;
        if (played != LevelsBeforeGuest || field.Visits < FirstVisitWithGuest || field.HadGuest) return;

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
    /// The player accepts or declines a guest. Monsters are only accepted at the end of the level, with the number of defeated ones.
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

    /// <summary>Grants the gift of a defeated monster. Returns null if no current guest has this gift.</summary>
    public MakeRewardAck? ClaimGift(Player player, int rewardId)
    {
        var field = player.Field;
        if (!field.IsOpen || tables.Find<CEvents>(field.Guest) is not { } row) return null;
        if ((Kind)row.Type != Kind.Gifts || row.Param2 != rewardId) return null;
        if (field.GiftsTaken >= row.Param1) return ErrCodeConditionFailed;

        field.GiftsTaken++;
        var gifts = assets.Grant(player, new Amount(AssetType.ItemReward, rewardId, 1));
        return new() { assets = [.. gifts] };
    }

    /// <summary>
    /// Chooses the guests in turn, but none with a hero or a look that the player already has. Each turn lasts for two visits, because one
    /// of them may have a trial hero instead.
    /// </summary>
    CEvents Choose(Player player)
    {
        var all = tables.All<CEvents>().Where(row => Enum.IsDefined((Kind)row.Type));
        List<CEvents> guests = [.. all.Where(row => !IsAlreadyOwned(player, row))];
        return guests[player.Field.Visits / 2 % guests.Count];
    }

    bool IsAlreadyOwned(Player player, CEvents row) => (Kind)row.Type switch
    {
        Kind.Hero => HasHeroOf(player, tables.Get<CR8Hero>(row.Param1).MutexId),
        Kind.Scene => skins.Has(player, tables.Get<CR8Sence>(row.Param1)),
        _ => false,
    };

    bool HasHeroOf(Player player, int family) => player.Heroes.All.Any(hero => tables.FamilyOf(hero) == family);

    /// <summary>
    /// Pays for defeated guests as for monsters of the current level. At the boss level, the monsters of the previous level determine the
    /// price, because a boss is worth far more.
    /// </summary>
    void Pay(Player player, int killed)
    {
        const int levelsBeforeBoss = CR8Stage.LevelsOfVisit - 1;
        int level = Math.Min(player.Field.Level, player.Field.FirstLevel + levelsBeforeBoss - 1);
        var wave = Cfg.C.CR8Stage.GetComposeList(level, tables)[0];
        long gold = killed * (long)wave.MonsterGold;
        if (gold == 0) return;

        player.Field.Balance += gold;
        assets.Grant(player, Amount.Gold(gold));
    }
}
