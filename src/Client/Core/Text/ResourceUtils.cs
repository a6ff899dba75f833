namespace Game.Utils;

public static class ResourceUtils
{
    /// <summary>Shortens an amount: 999, 1.5K, 2M, 3.25B.</summary>
    /// <param name="bit">Number of decimals, from 1 to 3. Whole numbers are shown without any.</param>
    /// <param name="minUnit">Amounts up to this one are shown in full.</param>
    public static string GetResourceShowStr(long count, int bit = 1, long minUnit = 0)
    {
        double size = Math.Abs((double)count);
        if (size < 1000 || size <= minUnit) return count.ToString();

        var (amount, unit) = ShortAmount.Of(count);
        bool isRound = Math.Abs(amount - Math.Truncate(amount)) < .001m;
        string pattern = bit switch
        {
            _ when isRound => "0",
            2 => "0.00",
            3 => "0.000",
            _ => "0.0",
        };
        return amount.ToString(pattern) + unit;
    }
}
