namespace LocalServer;

/// <summary>
/// The garrisons of buildings that alliances fight over, and their strength. A feature with such buildings describes them when it gets the
/// event <see cref="SeekingSite"/>. Events such as <see cref="StrongholdEntered"/> and <see cref="GarrisonChanged"/> report what happens.
/// </summary>
sealed partial class StrongholdFeature(
    World world, TableSet tables, AllianceBookFeature book, MarchFeature marches, LineupStrengthFeature lineups, LineupHealthFeature health,
    DefenceFeature defence, FighterFeature fighters, MapViewFeature map)
{
    /// <summary>Returns the state of a building for reading only.</summary>
    public Stronghold Peek(long id) => world.Alliances.Peek<Strongholds>().All.GetValueOrDefault(id) ?? new();

    /// <summary>Returns the saved state of a building for changing it.</summary>
    public Stronghold Open(long id) => world.Alliances.Get<Strongholds>().All.GetOrAdd(id);

    /// <summary>Returns the description of a building; null if there is none with this id.</summary>
    /// <param name="player">The player to whom <see cref="Site.Refusal"/> applies.</param>
    /// <param name="time">In milliseconds.</param>
    public static Site? SiteOf(Player player, long id, long time)
    {
        var search = new SeekingSite(id, time);
        player.Raise(search);
        return search.Found;
    }

    /// <summary>Returns the alliance whose troops are in a building; 0 for none.</summary>
    public long HolderOf(long id) => Inside(id).Count == 0 ? 0 : Peek(id).AllianceId;

    /// <summary>
    /// Returns everyone in a building, in the order of their arrival. Players come before neighbours who have arrived with them.
    /// </summary>
    public IReadOnlyList<GarrisonTroop> Inside(long id)
    {
        var lords = Peek(id).Lords.Select(GarrisonTroop.Of);
        var players = MarchesIn(id).Select(troop => GarrisonTroop.Of(troop.Player, troop.March));
        return [.. players.Concat(lords).OrderBy(troop => troop.Since)];
    }

    /// <summary>Returns the total power of everyone in a building.</summary>
    public long PowerOf(long id, long time)
    {
        long lords = Peek(id).Lords.Sum(lord => lord.Strength);
        return lords + MarchesIn(id).Sum(troop => lineups.PowerOf(troop.Player, troop.Player.TroopOf(troop.March), time));
    }

    /// <summary>Checks whether the player can go there now, either to join their alliance's garrison or to fight for it.</summary>
    public ErrCode CheckVisit(Player player, long id, Site site)
    {
        long own = book.AllianceIdOf(player.Id);
        if (own == 0) return ErrCodePlayerNotInUnion;
        if (site.Refusal != ErrCodeSuccess) return site.Refusal;

        bool isFull = HolderOf(id) == own && Inside(id).Count >= site.Room;
        if (isFull) return ErrCodeOverMaxReinforceNum;
        return ErrCodeSuccess;
    }

    /// <summary>Whether an alliance could enter the building without a fight.</summary>
    public bool IsOpenTo(long allianceId, long id, Site site)
    {
        long holder = HolderOf(id);
        return site.Guards == null && (holder == 0 || holder == allianceId);
    }

    /// <summary>Lets a party enter a building, players first, until it is full. Others of the same alliance may already be there.</summary>
    public void EnterParty(long id, Site site, WarParty party, long time)
    {
        long allianceId = party.AllianceId;
        int room = site.Room - Inside(id).Count;
        var players = party.Players.Where(troop => book.AllianceIdOf(troop.Player.Id) == allianceId).Take(room).ToArray();
        var lords = party.Lords.Take(room - players.Length).ToArray();
        if (players.Length + lords.Length == 0) return;

        var stronghold = Open(id);
        long former = stronghold.AllianceId;
        foreach (var (player, march) in players)
        {
            // In the orders of a rally, the place is its meeting point.
            march.Order = march.Order with { TargetId = id, Place = site.Place, Radius = site.Radius };
            march.Way = Way.Standing(march.Way.To, time);
            marches.StayWith(player, march, MarchStage.Garrisoned, LineupStateReinforce);
        }

        foreach (var lord in lords)
        {
            if (!stronghold.Lords.Exists(other => other.Id == lord.Id))
                stronghold.Lords.Add(lord with { Since = time, Place = site.Place });
        }

        stronghold.AllianceId = allianceId;

        party.Witness.Raise(new StrongholdEntered(id, allianceId, time) { IsNew = former != allianceId });
        party.Witness.Raise(new GarrisonChanged(id, time));
    }

    /// <summary>Returns all defenders of a building as one side of a fight, including its guards.</summary>
    public Fighters DefendersOf(long id, Site site, long time)
    {
        List<Fighters> all = [];
        if (site.Guards is { } guards)
        {
            var side = FightSide.OfMonster(guards.power, tables.Get<CR8NpcTroopClass>(guards.npcTroopID).NPCType);
            all.Add(FighterFeature.Describe(guards, side, site.Place));
        }

        foreach (var (player, march) in MarchesIn(id))
            all.Add(fighters.Describe(player, player.TroopOf(march), site.Place, time));
        foreach (var lord in Peek(id).Lords)
            all.Add(fighters.Describe(lord.Id, defence.ArmyOf(lord.Id, lord.Strength, time), site.Place, time));
        return Fighters.Joined(all);
    }

    /// <summary>
    /// Applies a fight for a building that has been decided: the defenders suffer their losses, and the damage is counted.
    /// </summary>
    public void Hurt(long id, Site site, MapBattle battle)
    {
        ApplyLosses(id, battle.Outcome.DefenderLoss, battle.Start);
        var fight = battle.Record!;
        var counted = site.CountsDefenders ? fight.Attackers.Concat(fight.Defenders) : fight.Attackers;
        AddDamage(id, [.. counted.Select(troop => (troop.Info.owner.playerID, troop.Damage))]);

        // An ally who is waiting outside has to enter after the winner.
        Open(id).FightEnds = battle.End + 1;
    }

    /// <summary>Makes everyone in a building lose this share of their strength.</summary>
    public void ApplyLosses(long id, double loss, long time)
    {
        foreach (var (player, march) in MarchesIn(id))
            health.ApplyLosses(player, player.TroopOf(march), loss, time);

        var lords = Open(id).Lords;
        for (int place = 0; place < lords.Count; place++) lords[place] = lords[place].WithLosses(loss);
    }

    /// <summary>Adds damage to a building's ranking.</summary>
    public void AddDamage(long id, params IReadOnlyList<(long PersonId, long Damage)> blows)
    {
        var stronghold = Open(id);
        foreach (var (person, damage) in blows)
        {
            stronghold.Damage.Increase(person, damage);
            long alliance = book.AllianceIdOf(person);
            stronghold.DamageOfAlliances.Increase(alliance, damage);
        }
    }

    IEnumerable<(Player Player, March March)> MarchesIn(long id) => world.MarchesAt(id, MarchStage.Garrisoned);
}
