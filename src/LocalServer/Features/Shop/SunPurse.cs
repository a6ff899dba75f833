namespace LocalServer;

/// <summary>The player's paper suns. Five are added every day, up to a total of twenty.</summary>
[Formerly("PlayCredit")]
sealed class SunPurse : IPlayerInitialized
{
    const int PerDay = 5;
    const int Capacity = 20;

    long day;

    /// <summary>Only used in saves of earlier versions, which counted in hundredths. Fractions of a sun are rounded up.</summary>
    int? cents;

    public int Left { get; private set; } = PerDay;

    /// <summary>How many suns the next day will add.</summary>
    public int NextRefill => Math.Min(PerDay, Capacity - Left);

    public void Start(Player player) => day = player.Day;

    /// <summary>Adds the suns of all days since the last call, and returns the purse.</summary>
    public SunPurse ForToday(Player player)
    {
        if (cents is { } credit)
        {
            Left = (int)Math.Ceiling(credit / 100m);
            cents = null;
        }

        Left = (int)Math.Min(Capacity, Left + (player.Day - day) * PerDay);
        day = player.Day;
        return this;
    }

    public bool TrySpend(int price)
    {
        if (price > Left) return false;

        Left -= price;
        return true;
    }

    /// <summary>Returns when the player will have this many suns, if none are spent before.</summary>
    public DateTimeOffset AffordableAt(int price, Player player) =>
        price <= Left ? player.Now : player.EndOfDay.AddDays((price - Left - 1) / PerDay);
}
