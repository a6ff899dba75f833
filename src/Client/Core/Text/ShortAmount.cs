namespace Public;

/// <summary>A large amount in its unit: 1599 is 1.599 K. All helpers that shorten one begin here, and round in their own way.</summary>
public readonly record struct ShortAmount(decimal Value, string Unit)
{
    public static ShortAmount Of(double amount) => Math.Abs(amount) switch
    {
        >= 1e9 => new((decimal)amount / 1e9m, "B"),
        >= 1e6 => new((decimal)amount / 1e6m, "M"),
        >= 1e3 => new((decimal)amount / 1e3m, "K"),
        _ => new((decimal)amount, ""),
    };
}
