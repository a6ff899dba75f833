using Game.Config;

namespace LocalServer;

/// <summary>The player's heroes as the client is told them. After changing one, call <see cref="HeroFeature.Settle"/>.</summary>
sealed class Heroes
{
    const int FirstCells = 100;

    readonly OrderedDictionary<long, HeroData> byId = [];

    /// <summary>A cell of the formation with a smaller id holds soldiers.</summary>
    long lastId = 100_000_000;

    /// <summary>The player's heroes in the order in which they joined.</summary>
    public IEnumerable<HeroData> All => byId.Values;

    public int CellPurchases { get; set; }
    public int Capacity => FirstCells + CellPurchases * (int)MetaConfig.Hero_BackpackBuyNum;

    public HeroData? Find(long id) => byId.GetValueOrDefault(id);

    /// <summary>Leaves out ids that no hero has.</summary>
    public IEnumerable<HeroData> FindAll(IEnumerable<long> ids) => ids.Select(Find).OfType<HeroData>();

    public HeroData Add(int rowId, int level)
    {
        var hero = new HeroData
        {
            heroId = ++lastId,
            cfgId = rowId,
            level = level,
            giftLevel = level,

            // Nothing on any part of the body; shoes are the last.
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
        public HeroAltarData Altar => player.Section<HeroAltarData>();

        public bool IsInAltar(HeroData hero) => player.Altar.List.Exists(slot => slot.HeroID == hero.heroId);

        /// <summary>
        /// Takes a hero out of the altar. It has its own level back, and its place there rests for a while.
        /// </summary>
        /// <returns>The place; null for a hero who isn't in the altar.</returns>
        public HeroAltarInfo? TakeFromAltar(HeroData hero)
        {
            if (player.Altar.List.Find(slot => slot.HeroID == hero.heroId) is not { } place) return null;

            hero.level = place.OriginLv;
            place.HeroID = 0;
            place.OriginLv = 0;
            place.Time = player.Now.AddHours(MetaConfig.Altar_Cooldown_Time).ToUnixTimeSeconds();
            return place;
        }
    }

    extension(HeroData hero)
    {
        /// <summary>Out of the city with a line-up.</summary>
        public bool IsAway => hero.status > HeroStatusDefender;
    }

    extension(TableSet tables)
    {
        public CR8Hero RowOf(HeroData hero) => tables.Get<CR8Hero>(hero.cfgId);
        public bool IsSymbiont(HeroData hero) => tables.RowOf(hero).SoldiersSymbiosis == 1;
        public int StarsOf(HeroData hero) => tables.RowOf(hero).StarRating + hero.awake;

        /// <summary>Gives a symbiont the level and the stars of its partner; false if it had them already.</summary>
        public bool Follow(HeroData minor, HeroData major)
        {
            int stars = tables.RowOf(major).StarRating;
            int rowAtStars = tables.HeroAtStar(tables.RowOf(minor), stars);
            int row = rowAtStars > 0 ? rowAtStars : minor.cfgId;
            if ((minor.level, minor.cfgId, minor.awake) == (major.level, row, major.awake)) return false;

            minor.level = major.level;
            minor.cfgId = row;
            minor.awake = major.awake;
            return true;
        }

        /// <summary>Sets a symbiont without a partner back to what it was when it joined.</summary>
        public void Forsake(HeroData minor)
        {
            int firstRow = tables.HeroAtStar(tables.RowOf(minor), 1);
            if (firstRow > 0) minor.cfgId = firstRow;
            minor.level = HeroFeature.FirstLevel(tables.RowOf(minor));
            minor.awake = 0;
        }

        /// <summary>Brings the hero's figures up to date, and gives the hero back. Whoever has a player needs his escort, too.</summary>
        public HeroData WorkOut(HeroData hero, Escort? escort = null)
        {
            var figures = tables.FiguresOf(tables.RowOf(hero), hero.level, hero.awake, hero.equips);
            hero.attack = figures.Attack;
            hero.defense = figures.Defense;
            hero.hp = figures.Health;
            hero.soldierLimit = figures.SoldierLimit;
            hero.advPower = figures.Power;
            hero.power = escort == null ? figures.Power : tables.PowerOf(tables.RowOf(hero), figures, escort).Total;
            return hero;
        }

        public int MaxLevelOf(HeroData hero) => tables.Get<CR8HeroEvolution>(tables.RowOf(hero).StarRating).Limited;
    }
}
