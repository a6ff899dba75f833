using Game.Config;

namespace LocalServer;

/// <summary>
/// The player's heroes, in the form that is sent to the client. After changing the level, stars or equipment of one, call
/// <see cref="HeroFeature.Recalculate"/>.
/// </summary>
sealed class Heroes
{
    const int StartingCells = 100;

    readonly OrderedDictionary<long, HeroData> byId = [];

    long lastId = CArmy.LastId;

    /// <summary>The player's heroes in the order in which they joined.</summary>
    public IEnumerable<HeroData> All => byId.Values;

    public int CellPurchases { get; set; }
    public int Capacity => StartingCells + CellPurchases * (int)MetaConfig.Hero_BackpackBuyNum;

    public HeroData? Find(long id) => byId.GetValueOrDefault(id);

    /// <summary>Skips ids that don't belong to any hero.</summary>
    public IEnumerable<HeroData> FindAll(IEnumerable<long> ids) => ids.Select(Find).OfType<HeroData>();

    public HeroData Add(int rowId, int level)
    {
        var hero = new HeroData
        {
            heroId = ++lastId,
            cfgId = rowId,
            level = level,
            giftLevel = level,

            // Nothing is worn on any part of the body. Shoes are the last part.
            equips = [.. new int[HeroConst.EQUIP_PART_SHOE]],
        };
        return byId[hero.heroId] = hero;
    }

    public void Remove(long id) => byId.Remove(id);
}

static class HeroSection
{
    extension(Player player)
    {
        public Heroes Heroes => player.Section<Heroes>();
    }

    extension(HeroData hero)
    {
        /// <summary>Whether the hero is outside the city with a line-up.</summary>
        public bool IsAway => hero.status > HeroStatusDefender;

        /// <summary>
        /// Recalculates the hero's attributes, and returns the hero. For a player's hero, the escort has to be given as well.
        /// </summary>
        public HeroData UpdateStats(TableSet tables, Escort? escort = null)
        {
            var figures = tables.AttributesOf(tables.RowOf(hero), hero.level, hero.awake, hero.equips);
            hero.attack = figures.Attack;
            hero.defense = figures.Defense;
            hero.hp = figures.Health;
            hero.soldierLimit = figures.SoldierLimit;
            hero.advPower = figures.Power;
            hero.power = escort == null ? figures.Power : tables.PowerOf(tables.RowOf(hero), figures, escort).Total;
            return hero;
        }
    }

    extension(TableSet tables)
    {
        public CR8Hero RowOf(HeroData hero) => tables.Get<CR8Hero>(hero.cfgId);

        /// <summary>Returns the hero's family. Heroes of the same family can't be in one line-up.</summary>
        public int FamilyOf(HeroData hero) => tables.RowOf(hero).MutexId;

        public bool IsSymbiont(HeroData hero) => tables.RowOf(hero).SoldiersSymbiosis == 1;
        public int StarsOf(HeroData hero) => tables.RowOf(hero).StarRating + hero.awake;

        /// <summary>Returns the number of stars of the hero whom a neighbour shows to others; 1 if there is none.</summary>
        public int StarsOf(Neighbour neighbour) => tables.Find<CR8Hero>(neighbour.Head.heroID)?.StarRating ?? 1;

        public int MaxLevelOf(HeroData hero) => tables.Get<CR8HeroEvolution>(tables.RowOf(hero).StarRating).Limited;
    }
}
