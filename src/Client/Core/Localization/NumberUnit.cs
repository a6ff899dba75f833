namespace Skeln.Localization;

/// <summary>A word for large numbers, used from the given number of digits.</summary>
readonly record struct NumberUnit(int Digits, string Word)
{
    public static readonly Dictionary<string, NumberUnit[]> ByLanguage = new()
    {
        ["cn"] = [new(5, "万"), new(9, "亿"), new(13, "兆")],
        ["jp"] = [new(5, "万"), new(9, "億"), new(13, "兆")],
        ["kr"] = [new(5, "만"), new(9, "억"), new(13, "조")],
        ["en"] = [new(4, "K"), new(7, "M"), new(10, "B"), new(13, "T")],
        ["fr"] = [new(4, "K"), new(7, "M"), new(10, "Md"), new(13, "B")],
        ["sp"] = [new(4, "K"), new(7, "M"), new(10, "Md"), new(13, "B")],
        ["de"] = [new(4, "Tsd."), new(7, "Mio."), new(10, "Md."), new(13, "Bio.")],
        ["ru"] = [new(4, "тыс"), new(7, "млн"), new(10, "млрд"), new(13, "трлн")],
    };

    public double Size => Math.Pow(10, Digits - 1);

    /// <summary>Returns null if the number is too short for any unit.</summary>
    public static NumberUnit? Largest(NumberUnit[] units, int digits)
    {
        int index = Array.FindLastIndex(units, unit => unit.Digits <= digits);
        return index >= 0 ? units[index] : null;
    }
}
