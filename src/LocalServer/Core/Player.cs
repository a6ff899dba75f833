namespace LocalServer;

/// <summary>A character: its saved sections, its timed events and, while it is being played, the connection to its client.</summary>
sealed class Player(World world, long id, Sections sections)
{
    static readonly TimeSpan restTime = TimeSpan.FromSeconds(10);

    DateTimeOffset restsUntil;

    public long Id => id;
    public World World => world;
    public TableSet Tables => world.Tables;
    public Random Random => world.Random;
    public Account Account => world.Accounts.OwnerOf(id)!;
    public Sections Sections => sections;

    /// <summary>Null while nobody is playing the character.</summary>
    public Session? Session { get; set; }

    public DateTimeOffset Now => world.Now;

    /// <inheritdoc cref="World.Time"/>
    public DateTimeOffset Time => world.Time;

    public long NowSeconds => Now.ToUnixTimeSeconds();
    public long NowMilliseconds => world.NowMilliseconds;

    /// <summary>
    /// Number of the current server day. Days end at midnight UTC. Events that are caught up on count for the day on which they were due.
    /// </summary>
    public long Day => world.Moment / TimeSpan.MillisecondsPerDay;

    public DateTimeOffset EndOfDay => DateTimeOffset.UnixEpoch.AddDays(Day + 1);

    /// <summary>Name and pictures.</summary>
    public UnifyPlayerHead Head => Section<UnifyPlayerHead>();

    public bool HasDueWork => NextDue <= NowMilliseconds && Now >= restsUntil;

    /// <inheritdoc cref="Agenda.Next"/>
    public long NextDue => sections.Peek<Agenda>().Next;

    /// <summary>
    /// Returns the saved state of this class. Call it again in every request: only sections that were requested get saved.
    /// </summary>
    public T Section<T>() where T : class, new() => sections.Get<T>(fresh => (fresh as IPlayerInitialized)?.Start(this));

    /// <summary>Returns saved state that is reset every day.</summary>
    public T Today<T>() where T : DailySection, new()
    {
        var section = Section<T>();
        return section.day == Day ? section : sections.Replace(new T { day = Day });
    }

    /// <summary>Does nothing if the player is offline.</summary>
    public void Send(IMessage message) => Session?.Send(message);

    /// <summary>Notifies all interested features before it returns, in alphabetical order of their names.</summary>
    public void Raise(PlayerEvent happening) => world.Features.Raise(this, happening);

    /// <summary>
    /// Raises the event at the given time or, if the character isn't loaded by then, as soon as it is. Replaces an equal event that is
    /// already scheduled.
    /// </summary>
    public void Schedule(PlayerEvent happening, DateTimeOffset time) => Schedule(happening, time.ToUnixTimeMilliseconds());

    /// <inheritdoc cref="Schedule(PlayerEvent, DateTimeOffset)"/>
    /// <param name="time">In milliseconds.</param>
    public void Schedule(PlayerEvent happening, long time) => Section<Agenda>().Add(happening, time);

    /// <returns>Whether the event was scheduled.</returns>
    public bool Cancel(PlayerEvent happening) => Section<Agenda>().Remove(happening);

    public void RaiseDueEvents()
    {
        while (HasDueWork) RaiseNextEvent();
    }

    public void RaiseNextEvent() => world.RunAt(NextDue, () => Raise(Section<Agenda>().Dequeue()));

    /// <summary>Postpones due events for a while after they couldn't be saved.</summary>
    public void Rest() => restsUntil = Now + restTime;

    public PlayerInfo Describe()
    {
        var info = new PlayerInfo { unifyInfo = new UnifyPlayerInfo { ID = id, head = Head.Copy(), level = 1, cityLevel = 1 } };
        Raise(new Describing(info));
        return info;
    }
}

/// <summary>A section whose initial state depends on the player.</summary>
interface IPlayerInitialized
{
    /// <summary>Called when <see cref="Player.Section{T}"/> creates the section because the character doesn't have it yet.</summary>
    void Start(Player player);
}
