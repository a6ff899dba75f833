namespace Public;

/// <summary>A large amount in its unit: 1599 is 1.599 K. All helpers that shorten one begin here, and round in their own way.</summary>
public readonly record struct ShortAmount(decimal Value, string Unit)
{
    /// <summary>Chinese counts in ten thousands: 234567 is 23.4567 万. What has five digits is as short as it would be with a unit, and one
    /// sees it grow.</summary>
    public static ShortAmount Of(double amount) => LocalizationMgr.CurrentLanguage == "cn" ? InTenThousands(amount) : InThousands(amount);

    static ShortAmount InThousands(double amount) => Math.Abs(amount) switch
    {
        >= 1e9 => new((decimal)amount / 1e9m, "B"),
        >= 1e6 => new((decimal)amount / 1e6m, "M"),
        >= 1e3 => new((decimal)amount / 1e3m, "K"),
        _ => new((decimal)amount, ""),
    };

    static ShortAmount InTenThousands(double amount)
    {
        var (value, unit) = Math.Abs(amount) switch
        {
            >= 1e8 => ((decimal)amount / 1e8m, "亿"),
            >= 1e5 => ((decimal)amount / 1e4m, "万"),
            _ => ((decimal)amount, ""),
        };

        // From four digits on there is no need of more, and "999.9K" has no more room.
        return new(Math.Abs(value) >= 1000 ? Math.Truncate(value) : value, unit);
    }
}
