using Game.Config;

namespace LocalServer;

/// <summary>Lets line-ups fight monsters. The levels of ordinary ones have to be beaten one after another.</summary>
sealed class HuntFeature(
    TableSet tables, WildFeature wild, MarchFeature marches, MapBattleFeature battles, MapViewFeature map, ReportFeature reports,
    GuardFeature guards)
{
    /// <summary>In milliseconds: how often a line-up checks again while others are fighting its monster.</summary>
    const long RetryDelay = 1000;

    static readonly TimeSpan firstMonsterLifetime = TimeSpan.FromDays(3);

    public KillOrderAck List(Player player, KillOrderReq request) => new() { order = new(player.Hunts.Best) };

    /// <summary>Places two weak monsters near a new city.</summary>
    public void OnSettled(Player player, CitySettled _)
    {
        // The client's search initially selects the third kind.
        int band = wild.Bands[2].Id;
        wild.Place(player.City.Place!, units: 30, band, level: 1, firstMonsterLifetime);
        wild.Place(player.City.Place!, units: 45, band, level: 1, firstMonsterLifetime);
    }

    /// <summary>
    /// For a player who starts at a later stage, everything that is at most half as strong as their two best heroes together counts as
    /// beaten.
    /// </summary>
    public void OnHeadStarted(Player player, HeadStarted _)
    {
        if (!player.IsOpen("UnlockWorldBtn")) return;

        long power = player.Heroes.All.Select(hero => hero.power).OrderDescending().Take(2).Sum() / 2;
        foreach (var band in wild.Bands)
        {
            int level = 0;
            while (CanBeat(band.Id, level + 1)) level++;
            player.Hunts.Best[band.Id] = level;
        }

        bool CanBeat(int band, int level)
        {
            int needed = tables.MonsterPower(band, level);
            return needed > 0 && needed <= power;
        }
    }

    public void OnAiming(Player player, Aiming aim)
    {
        if (aim.Action != MarchActAttack || !MapIds.IsIn(MapIds.Monsters, aim.TargetId)) return;

        if (wild.Find(aim.TargetId) is not { } monster)
            aim.Refusal = ErrCodeNpcTroopNotExist;
        else if (KindOf(monster) == Cfg.NpcType.DragonBossGuard)
            aim.Allow(monster.Place, RowOf(monster).ExclusionRadius / 1000);
        else if (KindOf(monster) != Cfg.NpcType.Classic)
            aim.Refusal = ErrCodeNpcAttackOnlyRally;
        else if (monster.Level > player.Hunts.Best.GetValueOrDefault(monster.Row) + 1)
            aim.Refusal = ErrCodePleaseDefeatLowLevelMonster;
        else
            aim.Allow(monster.Place, RowOf(monster).ExclusionRadius / 1000, [.. MetaConfig.PveCostEnergy]);
    }

    CR8NpcTroopClass RowOf(WildThing monster) => tables.Get<CR8NpcTroopClass>(monster.Row);

    Cfg.NpcType KindOf(WildThing monster) => (Cfg.NpcType)RowOf(monster).Class;

    public void OnArrived(Player player, MarchArrived arrived)
    {
        var march = arrived.March;
        if (march.Order.Action != MarchActAttack || !MapIds.IsIn(MapIds.Monsters, march.Order.TargetId)) return;
        if (wild.Find(march.Order.TargetId, arrived.Time) is not { } monster) return;

        // Others may be fighting the monster, and may lose.
        if (monster.Visitor == null)
            Fight(player, march, monster, arrived.Time);
        else
            marches.Stay(player, march, MarchStage.Going, arrived.Time + RetryDelay);
    }

    /// <summary>Starts a fight, which is decided immediately.</summary>
    void Fight(Player player, March march, WildThing monster, long time)
    {
        var side = FightSide.OfMonster(wild.PowerOf(monster, time), RowOf(monster).NPCType);
        var defender = FighterFeature.Describe(wild.MonsterRecord(monster), side, monster.Place);
        var battle = battles.Attack(player, march, monster.Id, march.Way.To, defender, isDeadly: false, time);
        if (battle.Outcome.AttackerWins && KindOf(monster) == Cfg.NpcType.Classic)
        {
            OpenNextLevel(player.Hunts, monster.Level);
            battle.Spoils = SpoilsOf(monster);
        }

        march.AddLoad(battle.Spoils);
        wild.Keep(monster.Visited(player, march, until: battle.End));
    }

    public void OnFought(Player player, BattleOver over)
    {
        var (march, battle, time) = over;
        if (!MapIds.IsIn(MapIds.Monsters, battle.OpponentId) || wild.Find(battle.OpponentId, time) is not { } monster)
            return;

        UpdateMonster(player, monster, battle.Outcome, time);

        var name = LetterArg.Text(RowOf(monster).LcName.Txt);
        int template = battle.Outcome.AttackerWins ? ReportTemplate.MonsterWon : ReportTemplate.MonsterLost;
        reports.SendReport(player, template, name, battle.Record, battle.Spoils);
        if (march.Order.CampsAfterwards)
            marches.Camp(player, march, time);
        else
            marches.SendHome(player, march, time);
    }

    void UpdateMonster(Player player, WildThing monster, FightOutcome outcome, long time)
    {
        if (KindOf(monster) == Cfg.NpcType.DragonBossGuard)
        {
            guards.Hurt(monster, outcome, [(player, outcome.DefenderLoss)], time);
        }
        else if (outcome.AttackerWins)
        {
            wild.Remove(monster);
            map.SendUpdates();
            player.Send(new KillOrderNtf { order = new(player.Hunts.Best) });
            player.Raise(new MonsterBeaten());
        }
        else
        {
            wild.Keep(monster with { Visitor = null });
        }
    }

    /// <summary>A victory unlocks the next level in all bands; otherwise players would have to beat each level in every band.</summary>
    void OpenNextLevel(Hunts hunts, int beaten)
    {
        foreach (var band in wild.Bands)
        {
            int best = hunts.Best.GetValueOrDefault(band.Id);
            hunts.Best[band.Id] = Math.Max(best, beaten);
        }
    }

    List<Amount> SpoilsOf(WildThing monster)
    {
        var drops = tables.MonsterRow(monster.Row, monster.Level)!.DropDisplay;
        return [.. drops.Select(drop => new Amount(drop.Typ, drop.Id, drop.Num))];
    }
}

sealed class Hunts
{
    /// <summary>The highest level that counts as beaten, by row of <see cref="CR8NpcTroopClass"/>.</summary>
    public Dictionary<int, int> Best { get; } = [];

    /// <summary>No longer used, but contained in saves of earlier versions.</summary>
    public long Victories { get; set; }
}

static class HuntSection
{
    extension(Player player)
    {
        public Hunts Hunts => player.Section<Hunts>();
    }
}

/// <summary>The player has beaten a monster on the map, alone or with others.</summary>
sealed record MonsterBeaten : PlayerEvent;
