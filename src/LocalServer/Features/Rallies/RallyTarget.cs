namespace LocalServer;

/// <summary>
/// What a rally goes against: a class for each kind, which knows how that is found, fights, loses and pays. Times are milliseconds.
/// </summary>
abstract class RallyTarget
{
    /// <summary>The place where the target is now.</summary>
    public abstract Coord Place { get; }

    /// <summary>The player or neighbour whose target it is; 0 for nobody's.</summary>
    public virtual long OwnerId => 0;

    public bool IsOfPeople => OwnerId != 0;

    /// <summary>Whoever takes part in a rally against it loses his shield.</summary>
    public virtual bool EndsShield => IsOfPeople;

    /// <summary>The person whose face and name stand for it. What nobody owns has a key of the text tables for its name.</summary>
    public abstract UnifyPlayerHead Head { get; }

    /// <summary>How letters name the target.</summary>
    public LetterArg Name => IsOfPeople ? Head.name : LetterArg.Text(Head.name);

    /// <summary>What it costs to start a rally against it.</summary>
    public virtual List<Amount> Cost => [];

    /// <summary>Writes down what the rally goes against, so that it is known after a restart.</summary>
    public abstract void KeepIn(Rally rally);

    /// <summary>Whether the player may start a rally against it.</summary>
    public abstract ErrCode Check(Player player);

    /// <summary>What the rally should bring to win.</summary>
    public abstract long StrengthAt(long time);

    /// <summary>Whether the rally can still fight with it, where it has expected it.</summary>
    public abstract bool IsThere(Rally rally, long time);

    /// <summary>Called when the rally sets out: warns those who are in danger.</summary>
    public virtual void Warn(string leaderName) { }

    /// <summary>Keeps the target from leaving by itself before that time.</summary>
    public virtual void Hold(long until) { }

    /// <summary>The time until which a rally that has arrived must wait before its fight.</summary>
    public virtual long BusyUntil => 0;

    /// <summary>Where nobody is in their way, those of the rally go in without a fight.</summary>
    public virtual bool TryGoIn(Rally rally, long time) => false;

    /// <summary>Whether monsters are among those who defend it: they only wound.</summary>
    public virtual bool HasMonsters(long time) => false;

    /// <summary>All who defend the target, as one side of a fight.</summary>
    public abstract Fighters Defend(Coord place, long time);

    /// <summary>Called when the fight begins, which is decided by then: takes the losses.</summary>
    public abstract void Suffer(Rally rally, MapBattle battle, long time);

    /// <summary>Called when the fight is over, won or lost: hands out what there is to win.</summary>
    /// <returns>What each of the players gets, in their order.</returns>
    public abstract List<Amount>[] HandOut(RallyResult result);

    /// <summary>Lets those who have defended it read of the fight, and go on or home.</summary>
    /// <param name="taken">What all players together have got.</param>
    public virtual void LetDefendersGo(RallyResult result, List<Amount> taken) { }

    /// <summary>Called when the rally is over, whatever has become of it: others may come.</summary>
    public virtual void Release(Rally rally, long time) { }

    /// <summary>How strong the target was, for the alliance's list of past rallies.</summary>
    public virtual long PowerIn(MapBattle battle) => battle.Record?.Defenders.Sum(troop => troop.Info.combatPower) ?? 0;

    /// <summary>The target as the rally's window shows it, when it need not be on the map; else null.</summary>
    public virtual EntityInfo? Record => null;

    /// <summary>The city as the rally's window shows it; null when the target is none.</summary>
    public virtual RallyPlayerCityTarget? CityRecord(Rally rally) => null;
}

/// <summary>How the fight of a rally has ended.</summary>
/// <param name="Players">Who has taken part in it.</param>
/// <param name="Leader">The name of the player or neighbour who leads the rally.</param>
/// <param name="Time">In milliseconds.</param>
sealed record RallyResult(Rally Rally, MapBattle Battle, IReadOnlyList<(Player Player, March March)> Players, string Leader, long Time)
{
    public bool IsWon => Battle.Outcome.AttackerWins;

    /// <summary>An empty list for each of the players.</summary>
    public List<Amount>[] NoSpoils => [.. Players.Select(_ => new List<Amount>())];
}
