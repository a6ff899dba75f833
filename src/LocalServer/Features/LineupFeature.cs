namespace LocalServer;

/// <summary>The line-ups that can march, with their heroes and soldiers.</summary>
sealed class LineupFeature(TableSet tables, LineupStrengthFeature strength)
{
    /// <summary>Number of heroes in a line-up once all places are unlocked.</summary>
    const int HeroSlotCount = 4;

    /// <summary>Number of line-ups that are available from the start.</summary>
    const int InitialLineups = 2;

    /// <summary>Number of soldiers that players get when their city is placed on the map, usually before they can train any.</summary>
    const int StartingSoldiers = 300;

    public void OnHeroesListed(Player player, HeroesListed _) => Notify(player);
    public void OnReconnected(Player player, Reconnected _) => Notify(player);

    /// <summary>Sends surplus soldiers back to the reserve, because a hero who has lost levels leads fewer.</summary>
    public void OnHeroesChanged(Player player, HeroesChanged changed)
    {
        var theirs = changed.Heroes.Select(hero => player.Lineups.Of(hero.heroId));
        List<Troop> troops = [.. theirs.OfType<Troop>().Distinct()];
        if (troops is []) return;

        long reserve = player.Lineups.Reserve;
        foreach (var troop in troops) ReturnSurplus(player, troop);
        if (player.Lineups.Reserve > reserve) player.Raise(new ReserveChanged());
        Notify(player);
    }

    public void OnDragonGrown(Player player, DragonGrown _) => Notify(player);
    public void OnEvolved(Player player, SoldiersEvolved _) => Notify(player);
    public void OnCampBondsChanged(Player player, CampBondsChanged _) => Notify(player);
    public void OnHealthChanged(Player player, LineupHealthChanged _) => Notify(player);

    /// <summary>The strength of soldiers depends on the level of the castle.</summary>
    public void OnResearchDone(Player player, ResearchDone done)
    {
        if (done.Type == Cfg.TechType.Castle) Notify(player);
    }

    /// <summary>
    /// Fills a free place in the first line-up. The new hero doesn't always get it: if a hero of the line-up was used up for a star, there
    /// may be stronger ones at home.
    /// </summary>
    public void OnHeroJoined(Player player, HeroJoined _) => FillFreeSlot(player);

    /// <summary>Some stages unlock a line-up, and others another place in each of them.</summary>
    public void OnStageWon(Player player, StageWon won)
    {
        var slotStages = Enumerable.Range(1, HeroSlotCount - 1).Select(place => tables.UnlockRule(SlotUnlockKeyOf(place))?.Level);
        if (slotStages.Contains(won.Stage)) FillFreeSlot(player);

        var lineupStages = player.Lineups.Indexes.Select(index => tables.UnlockRule(UnlockKeyOf(index))?.Level);
        if (lineupStages.Contains(won.Stage)) Notify(player);
    }

    public void OnHeroLost(Player player, HeroLost lost)
    {
        if (player.Lineups.Of(lost.HeroId) is not { } troop) return;

        troop.HeroIds.Remove(lost.HeroId);
        ReturnSurplus(player, troop);
        SendReserve(player);
    }

    /// <summary>Gives players who start at a later stage soldiers for all their line-ups.</summary>
    public void OnHeadStarted(Player player, HeadStarted _)
    {
        if (!player.IsOpen("City_Castle")) return;

        int places = OpenSlots(player) * player.Lineups.Indexes.Count(index => IsOpen(player, index));
        var limits = player.Heroes.All.Select(hero => hero.soldierLimit).OrderDescending();
        player.Lineups.Reserve += limits.Take(places).Sum();
    }

    /// <summary>Fills the first line-up of a newly placed city, so that the player can march as soon as the map is unlocked.</summary>
    public void OnSettled(Player player, CitySettled _)
    {
        var lineups = player.Lineups;
        lineups.Reserve += StartingSoldiers;
        var first = lineups.All[0];
        if (first.HeroIds is []) first.HeroIds = [.. StrongestFree(player).Take(2).Select(hero => hero.heroId)];

        Fill(player, first);
        SendReserve(player);
    }

    /// <summary>Returns the heroes who could form a new line-up together, strongest first.</summary>
    IEnumerable<HeroData> StrongestFree(Player player)
    {
        // Heroes can't be in a line-up while their symbiont is in one.
        var free = player.Heroes.All.Where(hero =>
            player.Lineups.Of(hero.heroId) == null && player.Lineups.Of(hero.SymbiontMinor) == null && !tables.IsSymbiont(hero));
        return free.OrderByDescending(hero => hero.power).DistinctBy(hero => tables.FamilyOf(hero));
    }

    /// <summary>Checks whether a line-up can leave the city now.</summary>
    public ErrCode CheckMarch(Player player, int index)
    {
        if (CheckTroop(player, index).Fails(out var err)) return err;

        var troop = player.Lineups.All[index];
        if (strength.HeroesOf(player, troop) is []) return ErrCodeCreateTroopNoHero;
        if (troop.SoldierCount == 0) return ErrCodeCreateTroopNoSoldier;
        return ErrCodeSuccess;
    }

    [OpensWith("UnlockWorldBtn")]
    public LineupEditAck SetHeroes(Player player, LineupEditReq request)
    {
        if (CheckHeroes(player, request.list).Fails(out var err)) return err;

        foreach (var requested in request.list)
        {
            var troop = player.Lineups.All[requested.index];
            troop.HeroIds = requested.heroIDs.FindAll(id => id != 0);
            ReturnSurplus(player, troop);
        }

        SendReserve(player, updateHero: true);
        return new() { indexes = request.list.ConvertAll(requested => requested.index) };
    }

    /// <summary>Used by windows that only change the leader of a line-up.</summary>
    [OpensWith("UnlockWorldBtn")]
    public LineupBuildHeroAck SetHeroes(Player player, LineupBuildHeroReq request)
    {
        var answer = SetHeroes(player, new LineupEditReq { list = [new() { index = request.index, heroIDs = request.heroIDs }] });
        return answer.err;
    }

    [OpensWith("UnlockWorldBtn")]
    public LineupBuildRemoveAck Empty(Player player, LineupBuildRemoveReq request)
    {
        var answer = SetHeroes(player, new LineupEditReq { list = [new() { index = request.index }] });
        return answer.err;
    }

    [OpensWith("UnlockWorldBtn")]
    public LineupEditSoldiersAck SetSoldiers(Player player, LineupEditSoldiersReq request)
    {
        BarracksFeature.AddTrainedSoldiers(player);
        if (CheckSoldiers(player, request).Fails(out var err)) return new() { err = err, index = request.index };

        var troop = player.Lineups.All[request.index];
        player.Lineups.Reserve += troop.SoldierCount - request.soldiers.Values.Sum();
        troop.Soldiers = request.soldiers.Where(kind => kind.Value > 0).ToDictionary();
        SendReserve(player);
        return new() { index = request.index };
    }

    /// <summary>Fills the line-ups at home one after another, as far as the reserve lasts.</summary>
    [OpensWith("UnlockWorldBtn")]
    public LineupQuickEditSoldiersAck FillAll(Player player, LineupQuickEditSoldiersReq request)
    {
        BarracksFeature.AddTrainedSoldiers(player);
        var lineups = player.Lineups;
        if (lineups.Reserve == 0) return ErrCodeLineupRedifNotEnough;

        foreach (var troop in lineups.All.Where(troop => troop.IsAtHome)) Fill(player, troop);
        SendReserve(player);
        return new();
    }

    /// <summary>Notifies the client after line-ups have taken soldiers from the reserve, or returned some.</summary>
    void SendReserve(Player player, bool updateHero = false)
    {
        player.Raise(new ReserveChanged());
        Notify(player, updateHero);
    }

    /// <summary>Must be called after changing a line-up. Heroes get the state of their line-up, as in the client.</summary>
    public void Notify(Player player, bool updateHero = false)
    {
        var lineups = player.Lineups;
        foreach (var hero in player.Heroes.All)
            hero.status = (HeroStatus)(lineups.Of(hero.heroId)?.State ?? 0);

        player.Send(new LineupsNtf
        {
            lineups = [.. lineups.All.Select((troop, index) => Record(player, troop, index))],

            // Despite its name, this has one bit for each line-up that is unlocked.
            locked = lineups.Indexes.Where(index => IsOpen(player, index)).Sum(index => 1 << index),
            updateHero = updateHero,
        });
    }

    static bool IsOpen(Player player, int index) => index < InitialLineups || player.IsOpen(UnlockKeyOf(index));

    static string UnlockKeyOf(int index) => $"Unlock_Queue{index + 1}";

    static string SlotUnlockKeyOf(int place) => $"Unlock_Hero_Slot{place}";

    /// <summary>Returns the number of unlocked places. The first one always is.</summary>
    static int OpenSlots(Player player) => 1 + Enumerable.Range(1, HeroSlotCount - 1).Count(place => player.IsOpen(SlotUnlockKeyOf(place)));

    static ErrCode CheckTroop(Player player, int index)
    {
        if (player.Lineups.All.ElementAtOrDefault(index) is not { } troop) return ErrCodeLineupIndexErr;
        if (!IsOpen(player, index)) return ErrCodeLineupLocked;
        if (!troop.IsAtHome) return ErrCodeLineupNotInCity;
        return ErrCodeSuccess;
    }

    ErrCode CheckHeroes(Player player, List<BuildHeroInfo> edits)
    {
        if (edits is [] || edits.DistinctBy(edit => edit.index).Count() < edits.Count)
            return ErrCodeLineupIndexErr;

        foreach (var edit in edits)
        {
            if (CheckHeroes(player, edit).Fails(out var err)) return err;
        }

        List<long> placed = [.. player.Lineups.All.SelectMany(HeroesAfterEdit).Where(id => id != 0)];
        if (placed.Distinct().Count() < placed.Count) return ErrCodeLineupHeroOnLine;
        if (placed.Exists(id => placed.Contains(player.Heroes.Find(id)!.SymbiontMajor))) return ErrCodeLineupSymbiontAlready;
        return ErrCodeSuccess;

        List<long> HeroesAfterEdit(Troop troop, int index) => edits.Find(edit => edit.index == index)?.heroIDs ?? troop.HeroIds;
    }

    ErrCode CheckHeroes(Player player, BuildHeroInfo edit)
    {
        if (CheckTroop(player, edit.index).Fails(out var err)) return err;

        var heroes = edit.heroIDs.Where(id => id != 0).Select(player.Heroes.Find).ToList();
        if (edit.heroIDs.Count > HeroSlotCount || heroes.Count > OpenSlots(player)) return ErrCodeHeroNumErr;
        if (heroes.Contains(null)) return ErrCodeHeroNotExist;
        if (heroes.DistinctBy(hero => tables.FamilyOf(hero!)).Count() < heroes.Count) return ErrCodeHeroSameMutexId;
        return ErrCodeSuccess;
    }

    ErrCode CheckSoldiers(Player player, LineupEditSoldiersReq request)
    {
        if (CheckTroop(player, request.index).Fails(out var err)) return err;

        var troop = player.Lineups.All[request.index];
        var limits = strength.SoldierLimits(player, troop);
        if (request.soldiers.Values.Any(count => count < 0)) return ErrCodeSoldierParamError;
        if (request.soldiers.Any(kind => kind.Value > limits.GetValueOrDefault(kind.Key))) return ErrCodeLineupSoldierMax;
        if (request.soldiers.Values.Sum() > troop.SoldierCount + player.Lineups.Reserve) return ErrCodeLineupRedifNotEnough;
        return ErrCodeSuccess;
    }

    void Fill(Player player, Troop troop)
    {
        var lineups = player.Lineups;
        foreach (var (kind, limit) in strength.SoldierLimits(player, troop))
        {
            long added = Math.Clamp(limit - troop.Soldiers.GetValueOrDefault(kind), 0, lineups.Reserve);
            troop.Soldiers.Increase(kind, added);
            lineups.Reserve -= added;
        }
    }

    /// <summary>Adds the strongest suitable hero to the first line-up, unless that is full, empty or away.</summary>
    void FillFreeSlot(Player player)
    {
        var first = player.Lineups.All[0];
        if (first.HeroIds is [] || !first.IsAtHome || first.HeroIds.Count >= OpenSlots(player)) return;

        var families = player.Heroes.FindAll(first.HeroIds).Select(hero => tables.FamilyOf(hero)).ToHashSet();
        if (StrongestFree(player).FirstOrDefault(hero => !families.Contains(tables.FamilyOf(hero))) is not { } next) return;

        // With each additional hero, the others lead fewer of the soldiers that the dragon adds.
        first.HeroIds.Add(next.heroId);
        ReturnSurplus(player, first);
        Fill(player, first);
        SendReserve(player);
    }

    void ReturnSurplus(Player player, Troop troop)
    {
        var limits = strength.SoldierLimits(player, troop);
        long before = troop.SoldierCount;
        troop.Soldiers = troop.Soldiers.Where(kind => limits.ContainsKey(kind.Key))
            .ToDictionary(kind => kind.Key, kind => Math.Min(kind.Value, limits[kind.Key]));
        player.Lineups.Reserve += before - troop.SoldierCount;
    }

    Lineup Record(Player player, Troop troop, int index)
    {
        var heroes = strength.HeroesOf(player, troop);
        long now = player.NowMilliseconds;
        return new Lineup
        {
            id = index + 1,
            index = index,
            state = (int)troop.State,
            soldiers = new(troop.Soldiers),
            power = troop.SoldierCount,
            powerMax = strength.SoldierLimits(player, troop).Values.Sum(),
            combatPower = strength.PowerOf(player, troop, now),
            combatPowerMax = strength.FullPowerOf(player, troop),
            recoverTime = troop.HealedAt > now ? troop.HealedAt : 0,
            heroes = [.. heroes.Select(Record)],
        };
    }

    LineupHero Record(HeroData hero, int place) => new()
    {
        heroID = hero.heroId,
        cfgID = hero.cfgId,
        index = place,
        level = hero.level,
        star = tables.StarsOf(hero),
        power = int.CreateSaturating(hero.power),
        combatPower = hero.power,
    };
}

/// <summary>Line-ups may have taken soldiers from the reserve, or returned some.</summary>
sealed record ReserveChanged : PlayerEvent;
