namespace LocalServer;

/// <summary>A character: its saved sections, its timed events and, while it is played, the way to its client.</summary>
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

    /// <summary>Null while nobody plays it.</summary>
    public Session? Session { get; set; }

    public DateTimeOffset Now => world.Now;

    /// <inheritdoc cref="World.Moment"/>
    public DateTimeOffset Time => world.Time;

    public long NowSeconds => Now.ToUnixTimeSeconds();
    public long NowMilliseconds => world.NowMilliseconds;

    /// <summary>
    /// Counts the server's days, which end at midnight UTC. What is caught up with belongs to the day on which it was due.
    /// </summary>
    public long Day => world.Moment / TimeSpan.MillisecondsPerDay;

    public DateTimeOffset EndOfDay => DateTimeOffset.UnixEpoch.AddDays(Day + 1);

    /// <summary>Name and pictures.</summary>
    public UnifyPlayerHead Head => Section<UnifyPlayerHead>();

    public bool HasDueWork => NextDue <= NowMilliseconds && Now >= restsUntil;

    /// <summary>When the next timed event is due, in milliseconds.</summary>
    public long NextDue => sections.Peek<Agenda>().Next;

    /// <summary>The saved state of that class. Ask for it anew in each request: the asking is what gets it saved.</summary>
    public T Section<T>() where T : class, new() => sections.Get<T>(fresh => (fresh as IStartsWithPlayer)?.Start(this));

    /// <summary>The saved state of a class that begins anew each day.</summary>
    public T Today<T>() where T : DailySection, new()
    {
        var section = Section<T>();
        return section.day == Day ? section : sections.Replace(new T { day = Day });
    }

    /// <summary>A player who is away misses it.</summary>
    public void Send(IMessage message) => Session?.Send(message);

    /// <summary>The features hear it before this returns, in the order of their names.</summary>
    public void Raise(PlayerEvent happening) => world.Features.Raise(this, happening);

    /// <summary>
    /// Raises the event at that time, or at the next login if the server was down. It replaces an equal event that waits.
    /// </summary>
    public void Schedule(PlayerEvent happening, DateTimeOffset time) => Schedule(happening, time.ToUnixTimeMilliseconds());

    /// <inheritdoc cref="Schedule(PlayerEvent, DateTimeOffset)"/>
    /// <param name="time">In milliseconds.</param>
    public void Schedule(PlayerEvent happening, long time) => Section<Agenda>().Add(happening, time);

    /// <returns>Whether it was to happen.</returns>
    public bool Cancel(PlayerEvent happening) => Section<Agenda>().Remove(happening);

    public void RaiseDue()
    {
        while (HasDueWork) RaiseNext();
    }

    public void RaiseNext() => world.At(NextDue, () => Raise(Section<Agenda>().TakeFirst()));

    /// <summary>Puts off what is due for a while, because it couldn't be saved.</summary>
    public void Rest() => restsUntil = Now + restTime;

    public PlayerInfo Describe()
    {
        var info = new PlayerInfo { unifyInfo = new UnifyPlayerInfo { ID = id, head = Head.Copy(), level = 1, cityLevel = 1 } };
        Raise(new Describing(info));
        return info;
    }
}

/// <summary>A section whose first state depends on the player.</summary>
interface IStartsWithPlayer
{
    /// <summary>Called once, when a character is first asked for the section.</summary>
    void Start(Player player);
}
