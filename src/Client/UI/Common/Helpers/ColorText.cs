namespace Public;

/// <summary>Colours of names and other texts, as hexadecimal digits.</summary>
public static class ColorText
{
    public const string BLACK = "000000FF";
    public const string GREY = "464646FF";
    public const string WHITE = "FFFFFFFF";
    public const string BLUE = "83D6FFFF";
    public const string GREEN = "57EF91FF";
    public const string INVISIBLE_GREEN = "001920FF";
    public const string YELLOW = "FFD675FF";
    public const string ORANGE = "F9C37DFF";
    public const string RED = "F10000FF";
    public const string PINK = "FD9895FF";
    public const string PURPLE = "D995E0FF";

    public const string MapGreen = "47cf57";
    public const string MapBlue = "4095ff";
    public const string MapRed = "fb9b9e";

    /// <summary>A price within a question.</summary>
    public static string OfPrice(long price) => $"<color=#5B28FF>{UIStringUtils.ExchangeCostValue(price)}</color>";

    /// <summary>Formats progress such as "3/10". The first number is red, or green once the goal is reached.</summary>
    /// <param name="goalText">Text for the goal; by default the full number.</param>
    public static string OfProgress(long progress, long goal, string? goalText = null)
    {
        string color = progress < goal ? "#B02A1F" : "#3C6830";
        return $"<color={color}>{progress}</color>/{goalText ?? $"{goal}"}";
    }

    /// <summary>Formats a coloured name with the alliance's tag in front. Markup inside them is shown as plain text.</summary>
    public static string FormatColorText(string? text, string? color, string? unionColor = null, string? unionTag = null) =>
        UIHelper.Tagged(UIHelper.PlainName(unionTag), $"<color=#{color}>{UIHelper.PlainName(text)}</color>", unionColor, isApart: true);
}
