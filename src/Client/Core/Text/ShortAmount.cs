namespace Public;

/// <summary>A large amount in its unit: 1599 is 1.599 K. All helpers that shorten one begin here.</summary>
public readonly record struct ShortAmount(decimal Value, string Unit)
{
    /// <summary>What is too long is cut off and not rounded, so nobody reads of more than he has.</summary>
    public static decimal Cut(decimal value, int decimals) => Math.Round(value, decimals, MidpointRounding.ToZero);

    public static ShortAmount Of(double amount) => Math.Abs(amount) switch
    {
        >= 1e9 => new((decimal)amount / 1e9m, "B"),
        >= 1e6 => new((decimal)amount / 1e6m, "M"),
        >= 1e3 => new((decimal)amount / 1e3m, "K"),
        _ => new((decimal)amount, ""),
    };
}
