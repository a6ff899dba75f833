namespace LocalServer;

/// <summary>
/// Bonds between the soldiers of a camp. The first reward for merging soldiers is a hero. After that, a series of bonds makes all soldiers
/// stronger. Every soldier ever merged counts, so that merging them further costs no progress.
/// </summary>
sealed class CampTiesFeature(TableSet tables, HeroFeature heroes, PropertyFeature properties)
{
    const int MilestonesRow = 636, HeroRow = 637;

    /// <summary>Level at which the hero joins.</summary>
    const int JoinLevel = 1;

    public CampTiesAck Describe(Player player, CampTiesReq request) => new() { ties = DescribeTies(player) };

    public CampTiesInfoAck DescribeMilestones(Player player, CampTiesInfoReq request) =>
        new() { Claimed = player.CampBonds.IsHeroClaimed, counter = Milestones(player) };

    [OpensWith("Unlock_Mercenary_Fetters")]
    public CampTiesUnlockAck Unlock(Player player, CampTiesUnlockReq request)
    {
        var bonds = player.CampBonds;
        if (!tables.BondSections.ContainsKey(bonds.Section + 1)) return ErrCodeCampWrongTieNextCfg;
        if (tables.BondSections[bonds.Section].Exists(step => !bonds.IsDone(step))) return ErrCodeCampTieNotEnough;

        bonds.Section++;
        Refresh(player);
        return new() { ties = DescribeTies(player) };
    }

    [OpensWith("Unlock_Mercenary_award")]
    public CampTiesClaimAck Claim(Player player, CampTiesClaimReq request)
    {
        if (player.CampBonds.IsHeroClaimed) return ErrCodeCampTiesRewardClaimed;
        if (Milestones(player).Values.Any(count => count >= 0)) return ErrCodeCampTieNotEnough;

        player.CampBonds.IsHeroClaimed = true;
        int hero = tables.Get<CR8Config>(HeroRow).Quintuple[0].Id;
        heroes.AddHeroes(player, [tables.Get<CR8Hero>(hero)], _ => JoinLevel);
        Refresh(player);
        return new();
    }

    public void OnMerged(Player player, SoldiersMerged merged)
    {
        var counts = player.CampBonds.Made;
        int before = tables.BondBonus(player);
        foreach (int level in merged.Levels) counts.Increase(level);

        if (!player.CampBonds.IsHeroClaimed)
            player.Send(new CampTiesRewardNtf { counter = Milestones(player) });
        player.Send(new CampTiesNtf { ties = DescribeTies(player) });
        if (tables.BondBonus(player) != before) Refresh(player);
    }

    public void OnSummingProperties(Player player, SummingProperties sum) => sum.Add(TableSet.MoreDamage, tables.BondBonus(player));

    void Refresh(Player player)
    {
        properties.Refresh(player);
        player.Raise(new CampBondsChanged());
    }

    CampTies DescribeTies(Player player)
    {
        var section = tables.BondSections[player.CampBonds.Section];
        var current = section.Find(step => !player.CampBonds.IsDone(step)) ?? section[^1];
        return new() { ID = current.Id, status = player.CampBonds.CountFromLevel(current.Star) };
    }

    /// <summary>Returns the number of soldiers for each milestone. It is negative once the milestone has been reached.</summary>
    Dictionary<int, int> Milestones(Player player)
    {
        var goals = tables.Get<CR8Config>(MilestonesRow).Quintuple;
        return goals.ToDictionary(goal => int.Parse(goal.Typ), goal => CountFor(goal.Id, goal.Val));

        int CountFor(int level, int required)
        {
            int count = player.CampBonds.CountFromLevel(level);
            return count >= required ? -count : count;
        }
    }
}

/// <summary>The player's bonds have changed, which may have made the soldiers stronger.</summary>
sealed record CampBondsChanged : PlayerEvent;

/// <summary>The player's progress with the bonds of their soldiers.</summary>
sealed class CampBonds
{
    /// <summary>Number of soldiers ever made by merging, by level.</summary>
    public Dictionary<int, int> Made { get; } = [];

    /// <summary>The last section that the player has unlocked, from 1.</summary>
    public int Section { get; set; } = 1;

    public bool IsHeroClaimed { get; set; }

    public bool IsDone(CArmybondage step) => CountFromLevel(step.Star) >= step.Num;

    /// <summary>Returns how many soldiers of this level or higher were made by merging.</summary>
    public int CountFromLevel(int level) => Made.Where(made => made.Key >= level).Sum(made => made.Value);
}

static class CampBondSection
{
    extension(Player player)
    {
        public CampBonds CampBonds => player.Section<CampBonds>();
    }

    extension(TableSet tables)
    {
        /// <summary>Bonds by section, numbered from 1. Each section has the bonds for one level of soldiers.</summary>
        public Dictionary<int, List<CArmybondage>> BondSections =>
            tables.All<CArmybondage>().GroupBy(step => step.Star).Index()
                .ToDictionary(section => section.Index + 1, section => section.Item.ToList());

        /// <summary>Returns the additional damage that the player's soldiers deal thanks to their bonds, in ten-thousandths.</summary>
        public int BondBonus(Player player)
        {
            var bonds = player.CampBonds;
            if (!bonds.IsHeroClaimed) return 0;

            var unlocked = tables.BondSections.Where(section => section.Key <= bonds.Section).SelectMany(section => section.Value);
            return unlocked.Where(bonds.IsDone).Sum(step => step.Effect);
        }
    }
}
