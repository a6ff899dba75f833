namespace Dizi.Game.Sprite.Fight;

/// <summary>
/// Records what each unit has done in the last fight, so that the result screen can explain the outcome. All soldiers of a kind are counted
/// together, but each hero separately.
/// </summary>
public sealed partial class FightRecord : SessionIns<FightRecord>
{
    readonly Dictionary<(bool IsOwn, string Name), Deeds> deeds = [];

    /// <summary>The record of the unit that last hit another one, by the id of the unit that was hit.</summary>
    readonly Dictionary<int, Deeds> lastBlows = [];

    int fallenFoes;

    public void Begin()
    {
        deeds.Clear();
        lastBlows.Clear();
        fallenFoes = 0;
    }

    /// <param name="damage">Only counts up to the health that the victim has left.</param>
    public void NoteBlow(TActor by, TActor victim, long damage)
    {
        damage = Math.Min(damage, victim.Data.GetAttribute(SpriteConfig.SPRITE_CURR_HP));
        if (damage <= 0) return;

        var doer = DeedsOf(by);
        doer.Damage += damage;
        lastBlows[victim.Data.Id] = doer;
        DeedsOf(victim).Borne += damage;
    }

    public void NoteCure(TActor by, long health) => DeedsOf(by).Cured += health;

    public void NoteFall(TActor unit)
    {
        if (!unit.IsOwn)
        {
            fallenFoes++;
            return;
        }

        if (!StrikesFromAfar(unit)) return;
        if (!lastBlows.TryGetValue(unit.Data.Id, out var doer) || doer.IsFromAfar) return;

        // While more than half of the front is standing, the units behind it should be safe.
        var front = SpriteManager.I[SpriteCampEnum.CAMP_SELF].Active.Where(other => !StrikesFromAfar(other)).ToList();
        int standing = front.Count(other => other.IsStanding);
        bool isFrontHeld = standing * 2 > front.Count;
        if (isFrontHeld) doer.FelledBehindFront++;
    }

    List<Deeds> DeedsOfSide(bool isOwn) => [.. deeds.Where(deed => deed.Key.IsOwn == isOwn).Select(deed => deed.Value)];

    Deeds DeedsOf(TActor unit)
    {
        var row = unit.Data.ArmyTable;
        var key = (unit.IsOwn, row.Name);
        if (deeds.TryGetValue(key, out var known)) return known;

        return deeds[key] = new() { Name = row.Name, Kind = row.ArmyType, IsFromAfar = row.StrikesFromAfar };
    }

    static bool StrikesFromAfar(TActor unit) => unit.Data.ArmyTable.StrikesFromAfar;

    /// <summary>The record of a hero, or of all soldiers of a kind, on one side.</summary>
    sealed class Deeds
    {
        /// <summary>Text key of the name.</summary>
        public required string Name { get; init; }
        public int Kind { get; init; }
        public bool IsFromAfar { get; init; }
        public long Damage { get; set; }
        public long Borne { get; set; }
        public long Cured { get; set; }
        public int FelledBehindFront { get; set; }
    }
}
