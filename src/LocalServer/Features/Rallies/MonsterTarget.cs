using Game.Config;

namespace LocalServer;

/// <summary>A monster, including summoned ones and the guards of dragon nests.</summary>
/// <param name="monster">The monster when the rally was started.</param>
sealed class MonsterTarget(WildThing monster, World world) : RallyTarget
{
    readonly WildFeature wild = world.Features.Get<WildFeature>();
    readonly GuardFeature guards = world.Features.Get<GuardFeature>();
    readonly RallyPrizeFeature prizes = world.Features.Get<RallyPrizeFeature>();
    readonly CR8NpcTroopClass band = world.Tables.Get<CR8NpcTroopClass>(monster.Row);

    Cfg.NpcType Kind => (Cfg.NpcType)band.Class;

    public override Coord Place => monster.Place;

    public override UnifyPlayerHead Head => new() { name = band.LcName.Txt };

    public override List<Amount> Cost => Kind == Cfg.NpcType.Elite ? [.. MetaConfig.RallyInitiateAPExtra] : [];

    public override void SaveTo(Rally rally) => rally.Monster = monster;

    public override ErrCode Check(Player player) => Kind == Cfg.NpcType.Classic ? ErrCodeRallyTargetTypeErr : ErrCodeSuccess;

    public override long StrengthAt(long time) => world.Tables.MonsterPower(monster.Row, monster.Level);

    public override bool IsPresent(Rally rally, long time) => wild.Find(monster.Id, time) != null;

    /// <summary>Other attackers may be fighting it, and may lose.</summary>
    public override long BusyUntil => ListingBattles.EndOf(monster.Id, world.Players[0]);

    public override void Hold(long until) => wild.Keep(monster with { Deadline = Math.Max(monster.Deadline, until) });

    public override bool HasMonsters(long time) => true;

    public override Fighters Defend(Coord place, long time)
    {
        int power = wild.PowerOf(wild.Find(monster.Id, time) ?? monster, time);
        return FighterFeature.Describe(wild.MonsterRecord(monster), FightSide.OfMonster(power, band.NPCType), place);
    }

    public override void ApplyLosses(Rally rally, MapBattle battle, long time)
    {
        if (wild.Find(monster.Id, time) is { } found) wild.Keep(found with { Visitor = new(0, rally.Id) });
    }

    /// <summary>Rewards for monsters are sent by mail.</summary>
    public override List<Amount>[] GrantSpoils(RallyResult result)
    {
        Player[] players = [.. result.Players.Select(member => member.Player)];
        bool isGuard = Kind == Cfg.NpcType.DragonBossGuard;
        if (isGuard && wild.Find(monster.Id, result.Time) is { } guard)
        {
            double share = result.Battle.Outcome.DefenderLoss / result.Rally.Members.Count;
            guards.Hurt(guard, result.Battle.Outcome, [.. players.Select(player => (player, share))], result.Time);
        }
        else if (result.IsWon)
        {
            wild.Remove(monster);
        }

        // Attacks on a guard have already been rewarded.
        if (!result.IsWon || isGuard) return result.NoSpoils;

        foreach (var player in players) player.Raise(new MonsterBeaten());

        return Kind == Cfg.NpcType.SummonBoss
            ? [.. players.Select(player => prizes.PaySummoned(players, monster, player))]
            : [.. players.Select(player => prizes.Pay(player, monster.Row, monster.Level))];
    }

    public override void Release(Rally rally, long time)
    {
        if (wild.Find(monster.Id, time) is { Visitor.MarchId: var visitor } left && visitor == rally.Id)
            wild.Keep(left with { Visitor = null });
    }

    public override long PowerIn(MapBattle battle) => wild.MonsterRecord(monster).combatPower;

    public override EntityInfo? Record => wild.Record(wild.Find(monster.Id) ?? monster);
}
