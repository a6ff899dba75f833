namespace LocalServer;

/// <summary>
/// The fights for buildings on the map: who stands in one, who attacks it, and who has it afterwards. Whoever owns such buildings describes
/// them when it hears <see cref="SeekingSite"/>, and hears <see cref="StrongholdFought"/>, <see cref="StrongholdEntered"/> and
/// <see cref="StrongholdLeft"/>.
/// </summary>
sealed class StrongholdFeature(
    World world, TableSet tables, MarchFeature marches, MapBattleFeature battles, LineupStrengthFeature lineups, DefenceFeature defence,
    ReportFeature reports, NeighbourFeature neighbours, NeighbourMarchFeature outings, AllianceBookFeature book, PeopleFeature people,
    MapViewFeature map)
{
    /// <summary>Only to look at.</summary>
    public Stronghold Look(long id) => world.Alliances.Peek<Strongholds>().All.GetValueOrDefault(id) ?? new();

    /// <summary>To change.</summary>
    public Stronghold Open(long id)
    {
        var all = world.Alliances.Get<Strongholds>().All;
        if (!all.TryGetValue(id, out var found)) all[id] = found = new();
        return found;
    }

    /// <summary>Null for what is no such building.</summary>
    /// <param name="player">Who comes.</param>
    /// <param name="time">In milliseconds.</param>
    public static Site? SiteOf(Player player, long id, long time)
    {
        var search = new SeekingSite(id, time);
        player.Raise(search);
        return search.Found;
    }

    /// <summary>The alliance whose troops stand in it; 0 for nobody's.</summary>
    public long HolderOf(long id) => Inside(id).Count == 0 ? 0 : Look(id).AllianceId;

    /// <summary>Who stands in it, in the order in which they came.</summary>
    public IReadOnlyList<GarrisonTroop> Inside(long id)
    {
        var lords = Look(id).Lords.Select(lord => new GarrisonTroop(lord.Id, MapIds.Garrisons + lord.Id, lord.Since, lord.Strength));
        var players = MarchesIn(id).Select(troop =>
            new GarrisonTroop(troop.Player.Id, troop.March.Id, troop.March.Way.Start, 0) { Player = troop.Player, March = troop.March });
        return [.. lords.Concat(players).OrderBy(troop => troop.Since)];
    }

    /// <summary>Of all who stand in it.</summary>
    public long PowerOf(long id, long time) =>
        Inside(id).Sum(troop =>
            troop.March is { } march ? lineups.PowerOf(troop.Player!, troop.Player!.TroopOf(march), time) : troop.Strength);

    public void OnAiming(Player player, Aiming aim)
    {
        bool isKnown = aim.Action is MarchAct.MarchActAttack or MarchAct.MarchActOccupy or MarchAct.MarchActGather;
        if (!isKnown || SiteOf(player, aim.TargetId, player.NowMilliseconds) is not { } site) return;

        if (CheckVisit(player, aim.TargetId, site) is not ErrCodeSuccess and var err)
            aim.Refusal = err;
        else
            aim.Allow(site.Place, site.Radius);
    }

    /// <summary>Whether the player's alliance may go there now, to stand in it or to fight for it.</summary>
    public ErrCode CheckVisit(Player player, long id, Site site)
    {
        long own = book.IdOf(player.Id);
        if (own == 0) return ErrCodePlayerNotInUnion;
        if (site.Refusal != ErrCodeSuccess) return site.Refusal;

        bool isFull = HolderOf(id) == own && Inside(id).Count >= site.Room;
        return isFull ? ErrCodeOverMaxReinforceNum : ErrCodeSuccess;
    }

    /// <summary>Only for the throne everybody may fight from behind a shield.</summary>
    public void OnMarching(Player player, MarchStarted started)
    {
        var order = started.March.Order;
        if (order.Action != MarchAct.MarchActAttack || order.TargetId == ThroneFeature.Id) return;
        if (SiteOf(player, order.TargetId, player.NowMilliseconds) != null) defence.BreakShield(player);
    }

    public void OnArrived(Player player, MarchArrived arrived)
    {
        var (march, time) = arrived;
        long id = march.Order.TargetId;
        if (march.Order.Action is MarchAct.MarchActRally or MarchAct.MarchActJoinRally || SiteOf(player, id, time) is not { } site) return;

        // Much may have changed on the way.
        if (CheckVisit(player, id, site) != ErrCodeSuccess) return;

        if (Look(id).FightEnds > time)
        {
            // One fight after the other: whoever comes meanwhile waits before the gate.
            marches.Stay(player, march, MarchStage.Going, Look(id).FightEnds);
            return;
        }

        bool isOpen = site.Guards == null && (HolderOf(id) == 0 || HolderOf(id) == book.IdOf(player.Id));
        if (isOpen)
            Enter(id, site, book.IdOf(player.Id), [(player, march)], [], time, player);
        else
            Fight(player, march, site, time);
    }

    public void OnFought(Player player, BattleOver over)
    {
        var (march, battle, time) = over;
        long id = battle.OpponentId;
        if (SiteOf(player, id, time) is not { } site) return;

        reports.Tell(
            player, battle.Outcome.AttackerWins ? ReportTemplate.AttackWon : ReportTemplate.AttackLost, site.Name, battle.Record, []);
        Finish(id, site, book.IdOf(player.Id), [(player, march)], [], battle, time);

        // Who has lost, or has no alliance any more, goes home.
        if (march.Stage != MarchStage.Garrisoned) marches.SendHome(player, march, time);
        map.Tell();
    }

    /// <summary>The last one closes the door.</summary>
    public void OnCalledOff(Player player, MarchCalledOff off)
    {
        if (off.March.Stage == MarchStage.Garrisoned) Leave(player, off.March, off.Time);
    }

    public void OnLeftAlliance(Player player, LeftAlliance left)
    {
        long now = player.NowMilliseconds;
        foreach (var march in player.Marches.All.Where(march => march.Stage == MarchStage.Garrisoned).ToArray())
        {
            marches.Interrupt(player, march, now);
            marches.SendHome(player, march, now);
        }
    }

    /// <summary>Neighbours come by themselves: into what their alliance has or nobody defends, or they fight for it.</summary>
    /// <param name="witness">Hears what becomes of it.</param>
    /// <returns>Null when there was no fight.</returns>
    public FightOutcome? Send(Player witness, long id, IReadOnlyList<GarrisonLord> lords, long time)
    {
        if (lords.Count == 0 || SiteOf(witness, id, time) is not { } site) return null;

        long allianceId = book.IdOf(lords[0].Id);
        if (site.Guards == null && (HolderOf(id) == 0 || HolderOf(id) == allianceId))
        {
            // One place is left for players.
            lords = [.. lords.Take(site.Room - 1 - Inside(id).Count)];
            if (lords.Count == 0) return null;

            Enter(id, site, allianceId, [], lords, time, witness);
            return null;
        }

        var attackers = Fighters.Joined([.. lords.Select(lord => Describe(lord, site.Place, time))]);
        var battle = battles.Decide(attackers, id, Defend(id, site, time), time);
        var (outcome, record) = (battle.Outcome, battle.Record!);
        Suffer(id, outcome.DefenderLoss, time);
        Count(id, [.. lords.Select((lord, place) => (lord.Id, record.Attackers[place].Damage))]);

        TellDefenders(id, site, record, outcome.AttackerWins);
        if (outcome.AttackerWins)
            Seize(id, site, allianceId, [], [.. lords.Select(lord => lord.After(outcome.Loss))], outcome, time, witness);
        else
            EndFight(id, allianceId, outcome, time, witness);
        return outcome;
    }

    /// <summary>All who stand in it, as one side, with the guards if there are any.</summary>
    public Fighters Defend(long id, Site site, long time)
    {
        List<Fighters> all = [];
        if (site.Guards is { } guards)
        {
            var side = FightSide.OfMonster(guards.power, tables.Get<CR8NpcTroopClass>(guards.npcTroopID).NPCType);
            all.Add(ReportFeature.Describe(guards, side, site.Place));
        }
        foreach (var (player, march) in MarchesIn(id)) all.Add(reports.Describe(player, player.TroopOf(march), site.Place, time));
        foreach (var lord in Look(id).Lords) all.Add(Describe(lord, site.Place, time));
        return Fighters.Joined(all);
    }

    /// <summary>What all who stand in it lose, as a share.</summary>
    public void Suffer(long id, double loss, long time)
    {
        foreach (var (player, march) in MarchesIn(id)) lineups.Suffer(player, player.TroopOf(march), loss, time);

        var lords = Open(id).Lords;
        for (int place = 0; place < lords.Count; place++) lords[place] = lords[place].After(loss);
    }

    /// <summary>Adds to the ranking of damage.</summary>
    public void Count(long id, params IReadOnlyList<(long PersonId, long Damage)> blows)
    {
        var stronghold = Open(id);
        foreach (var (person, damage) in blows)
        {
            stronghold.Damage.Increase(person, damage);
            long alliance = book.IdOf(person);
            stronghold.DamageOfAlliances.Increase(alliance, damage);
        }
    }

    /// <summary>A fight was seen to its end. The winners stand in it afterwards.</summary>
    /// <param name="allianceId">For which they have fought. Who has left it since goes home.</param>
    /// <param name="attackers">At least one.</param>
    /// <param name="lords">Neighbours who have come with them.</param>
    public void Finish(
        long id, Site site, long allianceId, IReadOnlyList<(Player Player, March March)> attackers, IReadOnlyList<GarrisonLord> lords,
        MapBattle battle, long time)
    {
        var witness = attackers[0].Player;
        TellDefenders(id, site, battle.Record, battle.Outcome.AttackerWins);
        if (battle.Outcome.AttackerWins)
            Seize(id, site, allianceId, attackers, lords, battle.Outcome, time, witness);
        else
            EndFight(id, allianceId, battle.Outcome, time, witness);
    }

    /// <summary>Nobody is in their way.</summary>
    public void GoIn(long id, Site site, long allianceId, IReadOnlyList<(Player Player, March March)> players,
        IReadOnlyList<GarrisonLord> lords, long time) => Enter(id, site, allianceId, players, lords, time, players[0].Player);

    /// <summary>After a victory: who stood in it goes home, and the winners go in.</summary>
    /// <param name="witness">One of those who have fought, or who has seen it.</param>
    void Seize(
        long id, Site site, long allianceId, IReadOnlyList<(Player Player, March March)> winners, IReadOnlyList<GarrisonLord> lords,
        FightOutcome outcome, long time, Player witness)
    {
        SendHome(id, time, areBeaten: true);
        EndFight(id, allianceId, outcome, time, witness);
        if (allianceId != 0) Enter(id, site, allianceId, winners, lords, time, witness);
    }

    /// <summary>One of those who stand in it goes home.</summary>
    /// <param name="troopId">A player's line-up or a neighbour's.</param>
    public bool TrySendHome(long id, long troopId, long time)
    {
        if (Inside(id).FirstOrDefault(troop => troop.TroopId == troopId) is not { } found) return false;

        if (found is { Player: { } player, March: { } march })
        {
            marches.Interrupt(player, march, time);
            marches.SendHome(player, march, time);
        }
        else
        {
            Withdraw(id, lord => lord.Id == found.PersonId);
        }
        map.Tell();
        return true;
    }

    /// <summary>All who stand in it go home. Nobody hears of it.</summary>
    public void SendHome(long id, long time, bool areBeaten = false)
    {
        foreach (var (player, march) in MarchesIn(id).ToArray())
        {
            march.Stage = MarchStage.Standing;
            player.Raise(new GarrisonReturns(id, march, time) { IsBeaten = areBeaten });
            marches.SendHome(player, march, time);
        }
        var stronghold = Open(id);
        stronghold.Lords.Clear();
        stronghold.AllianceId = 0;
    }

    /// <summary>Neighbours leave a building that their alliance has.</summary>
    public void Withdraw(long id, Predicate<GarrisonLord> who) => Open(id).Lords.RemoveAll(who);

    /// <summary>
    /// Neighbours who stand in such buildings are known on the map, as the players' line-ups are, though nobody sees them.
    /// </summary>
    public void OnLooking(Player player, Looking looking)
    {
        long own = book.IdOf(player.Id);
        foreach (var (id, stronghold) in world.Alliances.Peek<Strongholds>().All)
        {
            // The alliance's windows tell how strong those are who defend what is its own, wherever the map looks.
            var side = own != 0 && stronghold.AllianceId == own ? Side.Own : Side.Stranger;
            foreach (var lord in stronghold.Lords)
                if (looking.Sees(MapIds.Garrisons + lord.Id, MapUnitType.MapUnitPlayerTroop, side, lord.Place))
                    looking.Add(Record(id, lord));
        }
    }

    public void OnSeeking(Player player, SeekingEntity search)
    {
        long lordId = MapIds.NumberIn(MapIds.Garrisons, search.Id);
        if (lordId == 0) return;

        foreach (var (id, stronghold) in world.Alliances.Peek<Strongholds>().All)
            if (stronghold.Lords.Find(lord => lord.Id == lordId) is { } found) search.Found = Record(id, found);
    }

    EntityInfo Record(long building, GarrisonLord lord)
    {
        var record = outings.Record(
            neighbours.Find(lord.Id)!, MapIds.Garrisons + lord.Id, Way.Standing(lord.Place, lord.Since), order: null, lord.Strength);
        var type = building >= MapIds.Throne
            ? MapUnitType.MapUnitThroneCity
            : building >= MapIds.Areas ? MapUnitType.MapUnitCentralCity : MapUnitType.MapUnitFort;
        record.PlayerTroop!.defend = new() { typ = type, ID = building };
        return record;
    }

    IEnumerable<(Player Player, March March)> MarchesIn(long id)
    {
        foreach (var player in world.Players)
            foreach (var march in player.Sections.Peek<Marches>().All)
                if (march.Stage == MarchStage.Garrisoned && march.Order.TargetId == id) yield return (player, march);
    }

    void Fight(Player player, March march, Site site, long time)
    {
        long id = march.Order.TargetId;
        var defenders = Defend(id, site, time);
        var battle = battles.Attack(player, march, id, site.Place, defenders, isDeadly: site.Guards == null, time);
        Suffer(id, battle.Outcome.DefenderLoss, time);
        Count(id, (player.Id, (long)(defenders.Side.Health * battle.Outcome.DefenderLoss)));
        Open(id).FightEnds = battle.End;
    }

    /// <summary>As many as there are places for, players first. Others of the alliance may have come before them.</summary>
    void Enter(
        long id, Site site, long allianceId, IReadOnlyList<(Player Player, March March)> players, IReadOnlyList<GarrisonLord> lords,
        long time, Player witness)
    {
        int room = site.Room - Inside(id).Count;
        var members = players.Where(troop => book.IdOf(troop.Player.Id) == allianceId).Take(room).ToArray();
        lords = [.. lords.Take(room - members.Length)];
        if (members.Length + lords.Count == 0) return;

        var stronghold = Open(id);
        long former = stronghold.AllianceId;
        foreach (var (player, march) in members)
        {
            // Who has come with a rally was only told to go to that.
            march.Order = march.Order with { TargetId = id, Place = site.Place, Radius = site.Radius };
            march.Way = Way.Standing(march.Way.To, time);
            marches.StayWith(player, march, MarchStage.Garrisoned, LineupState.LineupStateReinforce);
        }
        foreach (var lord in lords)
            if (!stronghold.Lords.Exists(other => other.Id == lord.Id))
                stronghold.Lords.Add(lord with { Since = time, Place = site.Place });
        stronghold.AllianceId = allianceId;

        witness.Raise(new StrongholdEntered(id, allianceId, time) { IsNew = former != allianceId });
    }

    void Leave(Player player, March march, long time)
    {
        long id = march.Order.TargetId;
        march.Stage = MarchStage.Standing;
        player.Raise(new GarrisonReturns(id, march, time));
        if (Inside(id).Count > 0) return;

        var stronghold = Open(id);
        long former = stronghold.AllianceId;
        stronghold.AllianceId = 0;
        player.Raise(new StrongholdLeft(id, former, time));
    }

    void EndFight(long id, long allianceId, FightOutcome outcome, long time, Player witness)
    {
        Open(id).FightEnds = 0;
        witness.Raise(new StrongholdFought(id, allianceId, outcome, time));
    }

    /// <summary>
    /// All players of their alliance read of it. Only of the many attacks on the throne that fail, just those who have stood in it.
    /// </summary>
    void TellDefenders(long id, Site site, FightRecord? record, bool hasWon)
    {
        if (record == null || book.Find(Look(id).AllianceId) is not { } defenders) return;

        bool concernsAll = hasWon || id < MapIds.Throne;
        foreach (var defender in book.PlayersIn(defenders))
            if (concernsAll || record.Defenders.Any(troop => troop.Info.owner.playerID == defender.Id)) reports.Tell(
                defender, hasWon ? ReportTemplate.StrongholdLost : ReportTemplate.StrongholdHeld, NameOf(record.Attackers[0]), record, [],
                site.Name);
    }

    LetterArg NameOf(FightTroop troop) => people.FindPerson(troop.Info.owner.playerID)?.Name ?? "";

    Fighters Describe(GarrisonLord lord, Coord place, long time) =>
        reports.Describe(lord.Id, defence.ArmyOf(lord.Id, lord.Strength, time), place, time);
}

/// <summary>What stands in a building that alliances fight for, and what was done there.</summary>
sealed class Stronghold
{
    /// <summary>Whose troops stand in it; 0 for nobody's.</summary>
    public long AllianceId { get; set; }

    public List<GarrisonLord> Lords { get; set; } = [];

    /// <summary>In milliseconds; 0 or past while nobody fights.</summary>
    public long FightEnds { get; set; }

    /// <summary>By player or neighbour, until somebody clears it.</summary>
    public Dictionary<long, long> Damage { get; set; } = [];

    /// <inheritdoc cref="Damage"/>
    public Dictionary<long, long> DamageOfAlliances { get; set; } = [];

    /// <summary>The ranking of damage begins anew.</summary>
    public void Forget()
    {
        Damage.Clear();
        DamageOfAlliances.Clear();
    }
}

sealed class Strongholds
{
    /// <summary>By their ids on the map.</summary>
    public Dictionary<long, Stronghold> All { get; } = [];
}

/// <summary>A neighbour who stands in a building.</summary>
/// <param name="Since">In milliseconds.</param>
sealed record GarrisonLord(long Id, long Strength, long Since = 0)
{
    public Coord Place { get; init; } = new();

    /// <param name="loss">The share that was lost.</param>
    public GarrisonLord After(double loss) => this with { Strength = Math.Max(1, (long)(Strength * (1 - loss))) };
}

/// <summary>A player's or a neighbour's line-up in a building.</summary>
/// <param name="TroopId">Its id on the map.</param>
/// <param name="Since">In milliseconds.</param>
/// <param name="Strength">A neighbour's; 0 for a player, whose line-up says it.</param>
sealed record GarrisonTroop(long PersonId, long TroopId, long Since, long Strength)
{
    public Player? Player { get; init; }
    public March? March { get; init; }
}

/// <summary>A building that alliances fight for, as it is now.</summary>
/// <param name="Radius">Of the ground that it occupies, in units.</param>
/// <param name="Name">In reports.</param>
sealed record Site(Coord Place, double Radius, LetterArg Name)
{
    /// <summary>Why nobody may go there, or not the one who asks.</summary>
    public ErrCode Refusal { get; init; }

    /// <summary>So many line-ups it holds.</summary>
    public int Room { get; init; } = 5;

    /// <summary>Monsters that defend it; null for none.</summary>
    public NpcTroopInfo? Guards { get; init; }
}

/// <summary>Somebody wants to know what that building is. The feature that has it describes it.</summary>
/// <param name="Time">In milliseconds.</param>
sealed record SeekingSite(long Id, long Time) : PlayerEvent
{
    public Site? Found { get; set; }
}

/// <summary>
/// A fight for it is over. If the attackers have won, nobody stands in it any more, and <see cref="StrongholdEntered"/> follows.
/// </summary>
/// <param name="AllianceId">The attackers'.</param>
sealed record StrongholdFought(long Id, long AllianceId, FightOutcome Outcome, long Time) : PlayerEvent;

/// <summary>Troops of an alliance have gone in.</summary>
sealed record StrongholdEntered(long Id, long AllianceId, long Time) : PlayerEvent
{
    /// <summary>They are the first of their alliance.</summary>
    public bool IsNew { get; init; }
}

/// <summary>The last of its troops has left by itself.</summary>
sealed record StrongholdLeft(long Id, long AllianceId, long Time) : PlayerEvent;

/// <summary>The player's line-up has left such a building, called or beaten: the moment to give it what it has earned there.</summary>
sealed record GarrisonReturns(long Id, March March, long Time) : PlayerEvent
{
    public bool IsBeaten { get; init; }
}
