namespace LocalServer;

/// <summary>
/// The target of a rally. Each kind of target has its own class, which determines where the target is, how it fights, what it loses and
/// which rewards it gives. Times are in milliseconds.
/// </summary>
abstract class RallyTarget
{
    /// <summary>Where the target is. For a line-up, this is where it was standing, or heading, when the rally was started.</summary>
    public abstract Coord Place { get; }

    /// <summary>The player or neighbour to whom the target belongs; 0 for nobody.</summary>
    public virtual long OwnerId => 0;

    public bool HasOwner => OwnerId != 0;

    /// <summary>Whether players who take part in a rally against it lose their shield.</summary>
    public virtual bool EndsShield => HasOwner;

    /// <summary>
    /// The picture and name that are shown for the target. If it belongs to nobody, the name is a key in the text tables.
    /// </summary>
    public abstract UnifyPlayerHead Head { get; }

    /// <summary>The name of the target for letters.</summary>
    public LetterArg Name => HasOwner ? Head.name : LetterArg.Text(Head.name);

    /// <summary>What it costs to start a rally against it.</summary>
    public virtual List<Amount> Cost => [];

    /// <summary>Stores the target in the rally.</summary>
    public abstract void SaveTo(Rally rally);

    /// <summary>Checks whether the player can start a rally against it.</summary>
    public abstract ErrCode Check(Player player);

    /// <summary>Returns roughly the strength that a rally needs to win.</summary>
    public abstract long StrengthAt(long time);

    /// <summary>Whether the rally can still fight the target, and the target is still where the rally expects it.</summary>
    public abstract bool IsPresent(Rally rally, long time);

    /// <summary>Called when the rally sets out, so that the owner of the target can be warned.</summary>
    public virtual void Warn(string leaderName) { }

    /// <summary>Keeps the target from disappearing by itself before this time.</summary>
    public virtual void Hold(long until) { }

    /// <summary>Until this time, a rally that has arrived has to wait.</summary>
    public virtual long BusyUntil => 0;

    /// <summary>Lets the rally enter without a fight if nobody is in its way.</summary>
    public virtual bool TryEnter(Rally rally, long time) => false;

    /// <summary>Whether there are monsters among the defenders. They wound soldiers, but don't kill any.</summary>
    public virtual bool HasMonsters(long time) => false;

    /// <summary>Returns all defenders of the target as one side of a fight.</summary>
    public abstract Fighters Defend(Coord place, long time);

    /// <summary>Called when the fight begins. It has already been decided, so defending line-ups suffer their losses now.</summary>
    public abstract void ApplyLosses(Rally rally, MapBattle battle, long time);

    /// <summary>Called when the fight is over, whether it was won or lost. Hands out the spoils, if there are any.</summary>
    /// <returns>The spoils for each player's report, in the order of the players.</returns>
    public abstract List<Amount>[] GrantSpoils(RallyResult result);

    /// <summary>Sends the defenders reports of the fight, and lets them carry on or go home.</summary>
    /// <param name="taken">What all players together have taken.</param>
    public virtual void ReleaseDefenders(RallyResult result, List<Amount> taken) { }

    /// <summary>Called when the rally is over for any reason.</summary>
    public virtual void Release(Rally rally, long time) { }

    /// <summary>Returns how strong the target was, for the alliance's list of past rallies.</summary>
    public virtual long PowerIn(MapBattle battle) => battle.Record?.Defenders.Sum(troop => troop.Info.combatPower) ?? 0;

    /// <summary>The target as shown in the rally's window, if it may not be on the map; otherwise null.</summary>
    public virtual EntityInfo? Record => null;

    /// <summary>Returns the city as shown in the rally's window; null for other targets, and if the owner no longer exists.</summary>
    public virtual RallyPlayerCityTarget? CityRecord(Rally rally) => null;
}

/// <summary>The result of a rally's fight.</summary>
/// <param name="Players">The players who took part.</param>
/// <param name="Leader">Name of the player or neighbour who leads the rally.</param>
/// <param name="Time">In milliseconds.</param>
sealed record RallyResult(Rally Rally, MapBattle Battle, IReadOnlyList<(Player Player, March March)> Players, string Leader, long Time)
{
    public bool IsWon => Battle.Outcome.AttackerWins;

    /// <summary>An empty list for each player.</summary>
    public List<Amount>[] NoSpoils => [.. Players.Select(_ => new List<Amount>())];
}
