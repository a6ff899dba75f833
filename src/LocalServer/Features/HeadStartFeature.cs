using Cfg;

namespace LocalServer;

/// <summary>
/// Prepares new characters for players who want to see more than the first minutes of the game. If <see cref="ServerOptions.FirstStage"/>
/// is set, the stages before it are won by the normal rules, the eras advance with them, and the income is spent as a sensible player
/// would: on research, heroes and soldiers. The best of these are placed on the board. The neighbours advance as far as they would have in
/// the meantime.
/// </summary>
sealed class HeadStartFeature(
    TableSet tables, ServerOptions options, AssetFeature assets, StageFeature stages, IdleRewardFeature idle, DrawFeature draws,
    CampFeature camp, TechFeature techs, HeroFeature heroes, HeroDrawFeature tavern, HeroStarFeature stars, HeroEquipFeature equipment,
    ArenaArmyFeature armies, NeighbourFeature neighbours)
{
    /// <summary>
    /// In seconds: simulated time between two stages. Gold and experience accumulate during this time, and all research ends.
    /// </summary>
    const int Pause = 1800;

    public void OnCreated(Player player, CharacterCreated _)
    {
        if (options.FirstStage <= player.Progress.Stage) return;

        neighbours.CatchUpNeighbours(options.FirstStage - 1);
        Amount[] purse = [];
        while (player.Progress.Stage < options.FirstStage)
        {
            EquipHeroes(player);
            Win(player);
            purse = [Amount.Gold(player.Assets.Gold), Amount.HeroExp(player.Assets[AssetType.Vm, CfgConst.HeroExpId])];
            assets.Grant(player, idle.YieldOf(player, CfgConst.GoldId, Pause), idle.YieldOf(player, CfgConst.HeroExpId, Pause));
            Research(player);
            GrowHeroes(player);
            DrawSoldiers(player);
        }

        VisitTavern(player);
        RaiseStars(player);
        GrowHeroes(player);
        ArrangeBoard(player);

        // Give the player what they had after the last stage once more, so that there is something to do.
        assets.Grant(player, purse);

        // Discard the offers to visit the merge field that came up in the meantime.
        player.Sections.Replace(new FieldDay());
        player.Raise(new HeadStarted());
    }

    void Win(Player player)
    {
        var report = new AdventureProcess
        {
            pass = true,
            curStage = player.Progress.Stage,
            killNum = { [StageFeature.SoldierKills] = int.MaxValue, [StageFeature.HeroKills] = int.MaxValue },
        };
        stages.Finish(player, new AdventureStageFinishReq { process = report });
        player.Progress.Era = tables.EraOfStage(player.Progress.Stage);
    }

    /// <summary>
    /// Researches everything that is unlocked and cheap. The castle costs nothing; anything that would take a large part of the gold has to
    /// wait.
    /// </summary>
    void Research(Player player)
    {
        const int goldDivisor = 4;
        foreach (var step in tables.All<CR8Tech>().OrderBy(row => row.Level))
        {
            bool isOpen = step.Level == player.Techs.LevelOf(step.Type) && step.Limit < player.Progress.Stage;
            if (!isOpen || step.UpgradeCost[0].Val > player.Assets.Gold / goldDivisor) continue;

            var answer = techs.Research(player, new ResearchCityTechReq { techTypeId = step.Type });
            bool hasBegun = answer.endStamp > 0;
            if (!hasBegun) continue;

            var over = new ResearchTimeOver(step.Type);
            player.Cancel(over);
            techs.OnTimeOver(player, over);
        }
    }

    /// <summary>Levels up the heroes who fight, always the lowest one first, until that one can't rise any further.</summary>
    void GrowHeroes(Player player)
    {
        bool hasRisen = true;
        while (hasRisen && armies.TeamOf(player).MinBy(hero => hero.level) is { } lowest)
        {
            var answer = heroes.LevelUp(player, new HeroLvlUpReq { heroID = lowest.heroId });
            hasRisen = answer.errCode == ErrCodeSuccess;
        }
    }

    /// <summary>Draws heroes until the tickets are used up or the list is full.</summary>
    void VisitTavern(Player player)
    {
        if (!player.IsOpen("City_Tavern")) return;

        foreach (int pool in new[] { HeroDrawFeature.NormalPool, HeroDrawFeature.AdvancedPool })
        {
            DrawHeroes(player, pool, atOnce: 10);
            DrawHeroes(player, pool, atOnce: 1);
        }
    }

    void DrawHeroes(Player player, int pool, int atOnce)
    {
        bool hasDrawn = true;
        while (hasDrawn)
        {
            var answer = tavern.Draw(player, new() { lotteryId = pool, Times = atOnce, costType = HeroDrawFeature.Ticket });
            hasDrawn = answer.err == ErrCodeSuccess;
        }
    }

    /// <summary>Raises the stars of heroes, starting with those who fight. The others are used up for this.</summary>
    void RaiseStars(Player player)
    {
        bool hasRisen;
        do
        {
            HashSet<HeroData> team = [.. armies.TeamOf(player)];
            hasRisen = player.Heroes.All.OrderByDescending(team.Contains).Any(hero => RaiseStar(player, hero, team));
        }
        while (hasRisen);
    }

    bool RaiseStar(Player player, HeroData hero, HashSet<HeroData> team)
    {
        var row = tables.RowOf(hero);
        List<long> used = [];
        foreach (var cost in tables.StarCosts(row, hero.awake))
        {
            var material = player.Heroes.All.Where(IsSpare)
                .FirstOrDefault(other => tables.CanPay(cost, row, tables.RowOf(other), other.awake));
            if (material == null) return false;

            used.Add(material.heroId);
        }

        return stars.Upgrade(player, new() { heroID = hero.heroId, consumeID = used }).err == ErrCodeSuccess;

        bool IsSpare(HeroData other) => other != hero && !other.Lock && !team.Contains(other) && !used.Contains(other.heroId);
    }

    void EquipHeroes(Player player)
    {
        foreach (var hero in armies.TeamOf(player).ToList())
            equipment.EquipAll(player, new HeroEquipWearQuicklyReq { ID = hero.heroId, isWear = true });
    }

    void DrawSoldiers(Player player)
    {
        while (player.Assets.Gold >= tables.DrawPrice(player.Draws.Count))
        {
            if (player.Board().Room < 1) ArrangeBoard(player);
            if (draws.Draw(player, new RandomSoliderReq { id = DrawFeature.OrdinaryPool }).err != ErrCodeSuccess) return;
            if (player.Draws.IsChoosing && draws.Pick(player, new RandomSoliderGetLuckReq()).err != ErrCodeSuccess) return;
        }
    }

    /// <summary>Merges all pairs, and puts the heroes and the strongest soldiers on the board.</summary>
    void ArrangeBoard(Player player)
    {
        var board = player.Board();
        for (int pos = 0; pos < Camp.CellCount; pos++) board.ReturnToCamp(pos);
        MergePairs(player);

        int[] places = [.. board.EmptyCells];
        long[] team = [.. armies.TeamOf(player).Select(hero => hero.heroId)];
        var strongest = board.Cards.SelectMany(card => Enumerable.Repeat(tables.Get<CArmy>(card.Key), card.Value))
            .OrderByDescending(card => card.Quality)
            .Take(places.Length - team.Length);
        foreach (var (pos, unit) in ArenaArmyFeature.ArrangeUnits(strongest, team, places).Index())
        {
            board.Add(unit, -1);
            board.Place(pos, unit);
        }
    }

    /// <summary>These merges only count for the tasks of the eras. The day's tasks and the bonds are left for the player.</summary>
    void MergePairs(Player player)
    {
        var merged = camp.MergePairs(player);
        foreach (int armyId in merged) player.Camp.RecordBestLevel(tables.Get<CArmy>(armyId));
        player.Eras.Tallies.Increase(Deed.Merges, merged.Count);
    }
}

/// <summary>A new character has won all stages before the one it starts with.</summary>
sealed record HeadStarted : PlayerEvent;
