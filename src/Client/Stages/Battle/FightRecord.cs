namespace Dizi.Game.Sprite.Fight;

/// <summary>
/// Records what each unit has done in the last fight, so that the result screen can explain the outcome. All soldiers of a kind are counted
/// together, but each hero separately.
/// </summary>
public sealed partial class FightRecord : SessionIns<FightRecord>
{
    readonly Dictionary<(bool IsOwn, string Name), UnitStats> deeds = [];

    /// <summary>The record of the unit that last hit another one, by the id of the unit that was hit.</summary>
    readonly Dictionary<int, UnitStats> lastHits = [];

    int fallenEnemies;

    public void Begin()
    {
        deeds.Clear();
        lastHits.Clear();
        fallenEnemies = 0;
    }

    /// <param name="damage">Only counts up to the health that the victim has left.</param>
    public void RecordHit(TActor by, TActor victim, long damage)
    {
        damage = Math.Min(damage, victim.Data.GetAttribute(SpriteConfig.SPRITE_CURR_HP));
        if (damage <= 0) return;

        var doer = StatsOf(by);
        doer.Damage += damage;
        lastHits[victim.Data.Id] = doer;
        StatsOf(victim).DamageTaken += damage;
    }

    public void RecordHeal(TActor by, long health) => StatsOf(by).Healed += health;

    public void RecordDeath(TActor unit)
    {
        if (!unit.IsOwn)
        {
            fallenEnemies++;
            return;
        }

        if (!IsRangedUnit(unit)) return;
        if (!lastHits.TryGetValue(unit.Data.Id, out var doer) || doer.IsRanged) return;

        // While more than half of the front is standing, the units behind it should be safe.
        var front = SpriteManager.I[SpriteCampEnum.CAMP_SELF].Active.Where(other => !IsRangedUnit(other)).ToList();
        int standing = front.Count(other => other.IsStanding);
        bool isFrontHeld = standing * 2 > front.Count;
        if (isFrontHeld) doer.KillsBehindFront++;
    }

    List<UnitStats> StatsOfSide(bool isOwn) => [.. deeds.Where(entry => entry.Key.IsOwn == isOwn).Select(deed => deed.Value)];

    UnitStats StatsOf(TActor unit)
    {
        var row = unit.Data.ArmyTable;
        var key = (unit.IsOwn, row.Name);
        if (deeds.TryGetValue(key, out var existing)) return existing;

        return deeds[key] = new() { Name = row.Name, Kind = row.ArmyType, IsRanged = row.IsRanged };
    }

    static bool IsRangedUnit(TActor unit) => unit.Data.ArmyTable.IsRanged;

    /// <summary>The record of a hero, or of all soldiers of a kind, on one side.</summary>
    sealed class UnitStats
    {
        /// <summary>Text key of the name.</summary>
        public required string Name { get; init; }
        public int Kind { get; init; }
        public bool IsRanged { get; init; }
        public long Damage { get; set; }
        public long DamageTaken { get; set; }
        public long Healed { get; set; }
        public int KillsBehindFront { get; set; }
    }
}
