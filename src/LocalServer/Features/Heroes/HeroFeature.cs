using Game.Config;

namespace LocalServer;

/// <summary>The player's heroes: how they join and level up, which ones are locked, and how much room there is for more.</summary>
sealed class HeroFeature(
    TableSet tables, AssetFeature assets, PowerFeature powers, PropertyFeature properties, LentLevelFeature lentLevels)
{
    public void List(Player player, GetHeroListReq request)
    {
        var draws = player.HeroDraws;
        var list = new GetHeroListAck
        {
            heroes = [.. player.Heroes.All],
            capacity = player.Heroes.Capacity,
            buyCellTimes = player.Heroes.CellPurchases,
            normalLottery = draws.Normal.Copy(),
            seniorLottery = draws.Advanced.Copy(),
            LeftScore = draws.Luck,
            NextStarTimes = draws.DrawsToGuarantee,
        };
        player.Send(list);
        player.Raise(new HeroesListed());
    }

    /// <summary>Recalculates all heroes, because the tables may have changed since the last login.</summary>
    public void OnLoggedIn(Player player, LoggedIn _)
    {
        if (!player.Heroes.All.Any()) return;

        var escort = EscortOf(player);
        foreach (var hero in player.Heroes.All)
        {
            // Saves of earlier versions don't contain the level at which heroes joined.
            if (hero.giftLevel == 0) hero.giftLevel = Math.Min(hero.level, FirstLevel(tables.RowOf(hero)));
            hero.UpdateStats(tables, escort);
        }
    }

    public void OnResearchDone(Player player, ResearchDone _) => RefreshPower(player);
    public void OnEvolved(Player player, SoldiersEvolved _) => RefreshPower(player);
    public void OnSkinsChanged(Player player, SkinsChanged _) => RefreshPower(player);

    /// <summary>Heroes from rewards join even if the list is full.</summary>
    public void OnGranted(Player player, HeroesGranted granted) => AddHeroes(player, RowsOf(granted.Heroes), FirstLevel);

    /// <summary>Grants goods that were bought or given. Heroes among them join at level 1, so that no gift replaces levelling up.</summary>
    /// <returns>The goods to be shown.</returns>
    public List<Amount> GrantGifts(Player player, List<Amount> goods)
    {
        var given = assets.Grant(player, goods.Where(amount => !amount.IsHero));
        CR8Hero[] rows = [.. RowsOf(goods.Where(amount => amount.IsHero))];
        if (rows is not []) AddHeroes(player, rows, level: _ => 1);
        return [.. given, .. goods.Where(amount => amount.IsHero)];
    }

    /// <summary>Adds heroes. They are locked if the player has no others of their family, so that they aren't used up by mistake.</summary>
    /// <param name="level">Returns the level at which a row joins.</param>
    public List<HeroData> AddHeroes(Player player, IEnumerable<CR8Hero> rows, Func<CR8Hero, int> level)
    {
        List<HeroData> joined = [];
        foreach (var row in rows)
        {
            bool isKnown = player.Heroes.All.Any(hero => tables.FamilyOf(hero) == row.MutexId);
            var hero = player.Heroes.Add(row.Id, level(row));
            hero.Lock = !isKnown;
            joined.Add(hero);
        }

        Recalculate(player, joined);
        player.Send(new HeroInfoNtf { heroes = joined });
        foreach (var hero in joined) player.Raise(new HeroJoined(hero));
        return joined;
    }

    public HeroLvlUpAck LevelUp(Player player, HeroLvlUpReq request)
    {
        var hero = player.Heroes.Find(request.heroID);
        if (CheckLevelUp(player, hero, request.upLv).Fails(out var err)) return new() { errCode = err, preview = request.preview };
        if (request.preview) return new() { preview = true, hero = Preview(player, hero!, next => next.level++) };
        if (PayForLevel(player, tables.Get<CR8HeroLv>(hero!.level)).Fails(out err)) return new() { errCode = err };

        hero.level++;
        Recalculate(player, hero);
        player.Raise(new HeroLevelled(hero));
        return new() { hero = hero, symbiontHero = player.Heroes.Find(hero.SymbiontMinor) };
    }

    /// <summary>
    /// Resets a hero to level 1 for a fee. All levels are refunded, even those with which the hero joined. After that, every level above 1
    /// has been paid for.
    /// </summary>
    public HeroRevertAck Revert(Player player, HeroRevertReq request)
    {
        var hero = player.Heroes.Find(request.heroID);
        List<Amount> fee = [.. MetaConfig.Hero_Level_Return_Resource];
        if (CheckRevert(player, hero, fee).Fails(out var err)) return new() { errCode = err, heroID = request.heroID };

        assets.Exchange(player, fee, [.. tables.LevelRefund(hero!.level, giftLevel: 1)]);
        hero.level = 1;
        hero.giftLevel = 1;
        Recalculate(player, hero);
        return new() { heroID = hero.heroId, hero = hero };
    }

    /// <summary>The answer has no error code. It only lists the heroes that exist.</summary>
    public HeroLockAck Lock(Player player, HeroLockReq request)
    {
        var heroes = player.Heroes.FindAll(request.IDs).ToList();
        foreach (var hero in heroes) hero.Lock = request.@lock;
        return new() { @lock = request.@lock, IDs = heroes.ConvertAll(hero => hero.heroId) };
    }

    public HeroBuyCellAck BuyCells(Player player, HeroBuyCellReq request)
    {
        var err = TryBuyCells(player);
        return new() { err = err, capacity = player.Heroes.Capacity };
    }

    /// <summary>Returns the power of any hero at level 1.</summary>
    public HeroShowAck Show(Player player, HeroShowReq request)
    {
        if (tables.Find<CR8Hero>(request.cfgId) is not { } row)
            return new() { errCode = ErrCodeHeroNotExist, cfgId = request.cfgId };

        var hero = new HeroData { cfgId = row.Id, level = 1 }.UpdateStats(tables, EscortOf(player));
        return new() { cfgId = request.cfgId, power = hero.power };
    }

    public void OnSummingPower(Player player, SummingPower sum) =>
        sum.Add(PowerConst.HERO_POWER, player.Heroes.All.Sum(hero => hero.power));

    /// <summary>
    /// Recalculates changed heroes and what depends on them, such as borrowed levels, line-ups and power. The changed heroes themselves
    /// aren't sent to the client: the caller has to do that.
    /// </summary>
    public void Recalculate(Player player, params IReadOnlyList<HeroData> changed)
    {
        var followers = lentLevels.Lend(player).Except(changed).ToList();
        var escort = EscortOf(player);
        foreach (var hero in changed.Concat(followers)) hero.UpdateStats(tables, escort);
        if (followers.Count > 0) player.Send(new HeroInfoNtf { heroes = followers });
        player.Raise(new HeroesChanged([.. changed, .. followers]));
        powers.Refresh(player);
    }

    /// <summary>Returns the hero as they would be after a change.</summary>
    public HeroData Preview(Player player, HeroData hero, Action<HeroData> change)
    {
        var copy = hero.Copy();
        change(copy);
        return copy.UpdateStats(tables, EscortOf(player));
    }

    /// <summary>Returns what was spent on the levels of a hero who is used up.</summary>
    public List<Amount> RefundOf(HeroData hero) => [.. tables.LevelRefund(hero.level, hero.giftLevel)];

    public static int FirstLevel(CR8Hero row) => Math.Max(1, row.Lvl);

    /// <summary>A hero's power includes that of a few soldiers, so it also changes when these become stronger.</summary>
    void RefreshPower(Player player)
    {
        var escort = EscortOf(player);
        List<HeroData> changed = [];
        foreach (var hero in player.Heroes.All)
        {
            long before = hero.power;
            hero.UpdateStats(tables, escort);
            if (hero.power != before) changed.Add(hero);
        }

        if (changed is []) return;

        player.Send(new HeroInfoNtf { heroes = changed });
        player.Raise(new HeroesChanged(changed));
        powers.Refresh(player);
    }

    Escort EscortOf(Player player)
    {
        int mergeLevel = tables.MergeLevelAt(player.Techs.CastleLevel);
        var valueOf = properties.Of(player);
        var looks = tables.RealValue(Escort.LooksProperty, valueOf(Escort.LooksProperty));
        return new(mergeLevel, kind => tables.EvolutionBonus(player, kind), looks);
    }

    /// <summary>Returns one row per hero, so the same row is repeated if it joins several times.</summary>
    IEnumerable<CR8Hero> RowsOf(IEnumerable<Amount> heroes) =>
        heroes.SelectMany(amount => Enumerable.Repeat(tables.Get<CR8Hero>(amount.Id), (int)amount.Val));

    ErrCode CheckOwnLevel(Player player, HeroData? hero)
    {
        if (hero == null) return ErrCodeHeroNotExist;
        if (tables.IsSymbiont(hero)) return ErrCodeHeroSymboint;
        if (player.IsInAltar(hero)) return ErrCodeHeroInAltarSlot;
        return ErrCodeSuccess;
    }

    ErrCode CheckRevert(Player player, HeroData? hero, List<Amount> fee)
    {
        if (CheckOwnLevel(player, hero).Fails(out var err)) return err;
        if (hero!.level <= 1) return ErrCodeHeroLvOrStarError;
        return assets.Check(player, fee);
    }

    ErrCode CheckLevelUp(Player player, HeroData? hero, int wantedLevel)
    {
        if (CheckOwnLevel(player, hero).Fails(out var err)) return err;
        if (hero!.level >= tables.MaxLevelOf(hero) || tables.Find<CR8HeroLv>(hero.level) == null) return ErrCodeHeroMaxXp;
        if (wantedLevel != 0 && wantedLevel != hero.level + 1) return ErrCodeWrongParam;
        return ErrCodeSuccess;
    }

    /// <summary>
    /// Checks the castle level, and takes the price. A preview needs neither, because the client itself shows what is missing.
    /// </summary>
    ErrCode PayForLevel(Player player, CR8HeroLv step) =>
        player.Techs.CastleLevel < step.CastleLvLimit ? ErrCodeConditionFailed : assets.TryPay(player, [.. step.UpGradeCost]);

    ErrCode TryBuyCells(Player player)
    {
        int bought = player.Heroes.CellPurchases;
        var price = tables.Find<CHeroBackpackSpend>(bought + 1) ?? tables.All<CHeroBackpackSpend>().LastOrDefault();
        if (price == null || bought >= MetaConfig.Hero_BackpackBuyNumMax) return ErrCodeHeroBuyCellMaxTimes;
        if (assets.TryPay(player, [.. price.HeroBackpack]).Fails(out var err)) return err;

        player.Heroes.CellPurchases++;
        return ErrCodeSuccess;
    }
}

/// <summary>The client has just received all heroes, so it can now handle messages that refer to them.</summary>
sealed record HeroesListed : PlayerEvent;

sealed record HeroJoined(HeroData Hero) : PlayerEvent;

/// <summary>The player has bought the hero's next level.</summary>
sealed record HeroLevelled(HeroData Hero) : PlayerEvent;

/// <summary>The attributes of these heroes may have changed.</summary>
sealed record HeroesChanged(List<HeroData> Heroes) : PlayerEvent;

/// <summary>The hero was used up for another hero's star, and must be removed wherever they are referenced.</summary>
sealed record HeroLost(long HeroId) : PlayerEvent;
