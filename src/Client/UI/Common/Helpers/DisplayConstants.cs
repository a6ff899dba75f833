namespace Public;

/// <summary>The colours of names on the map, as hexadecimal digits.</summary>
public static class ColorText
{
    public const string GREY = "464646FF", BLUE = "83D6FFFF", GREEN = "57EF91FF", YELLOW = "FFD675FF", PINK = "FD9895FF",
        ORANGE = "F9C37DFF";
    public const string INVISIBLE_GREEN = "001920FF", BLACK = "000000FF", WHITE = "FFFFFFFF", RED = "F10000FF", PURPLE = "D995E0FF";

    /// <summary>The colour of the player's own name.</summary>
    public const string MapGreen = "47cf57";

    /// <summary>The colour of the names of allies.</summary>
    public const string MapBlue = "4095ff";

    /// <summary>The colour of all other names.</summary>
    public const string MapRed = "fb9b9e";

    /// <summary>A price within a question.</summary>
    public static string OfPrice(long price) => $"<color=#5B28FF>{UIStringUtils.ExchangeCostValue(price)}</color>";

    /// <summary>A name with the alliance's tag in front, each in its colour. Tags of the markup in them stay words.</summary>
    public static string FormatColorText(string? text, string? color, string? unionColor = null, string? unionTag = null) =>
        UIHelper.Tagged(UIHelper.PlainName(unionTag), $"<color=#{color}>{UIHelper.PlainName(text)}</color>", unionColor, isApart: true);
}

/// <summary>Icons that code shows without a row.</summary>
public sealed class CfgDisplayKey : Ins<CfgDisplayKey>
{
    public const int Coin = 15110049, RssFood = 15110045, RssIcon = 15110047, RssUranium = 15111017, RssX = 15111018;
}

/// <summary>The levels of detail of the world map, from near to far.</summary>
public static class LodLevel
{
    public const int EMPTY = -1, ZERO = 0, ONE = 1, TWO = 2, THREE = 3, FOUR = 4, FIVE = 5, SIX = 6, SEVEN = 7, Nine = 9, Eleven = 11;
    public const int ICON = FOUR;
    public const int HIDE_MINOR = FIVE;
    public const int PaperMap = 13;
    public const int LevelMax = 15;
}

public sealed class KeyValueData<K, V>
{
    public K? key;
    public V? value;
}
