namespace LocalServer;

/// <summary>The player's paper suns: five rise a day, and twenty are kept.</summary>
[Formerly("PlayCredit")]
sealed class SunPurse : IStartsWithPlayer
{
    const int PerDay = 5;
    const int Most = 20;

    long day;

    /// <summary>Stands in earlier games, which counted in hundredths. Whatever was left of a sun is a whole one.</summary>
    int? cents;

    public int Left { get; private set; } = PerDay;

    /// <summary>What the next day brings.</summary>
    public int Rising => Math.Min(PerDay, Most - Left);

    public void Start(Player player) => day = player.Day;

    /// <summary>The purse with all that the days since the last look have brought.</summary>
    public SunPurse At(Player player)
    {
        if (cents is { } credit)
        {
            Left = (int)Math.Ceiling(credit / 100m);
            cents = null;
        }

        Left = (int)Math.Min(Most, Left + (player.Day - day) * PerDay);
        day = player.Day;
        return this;
    }

    public bool TryTake(int price)
    {
        if (price > Left) return false;

        Left -= price;
        return true;
    }

    /// <summary>When there will be that many, if none is spent before.</summary>
    public DateTimeOffset TimeOf(int price, Player player) =>
        price <= Left ? player.Now : player.EndOfDay.AddDays((price - Left - 1) / PerDay);
}
