namespace Logic;

// A flag consists of a cloth and a sign, each with a colour. The four indices are packed into one number, with a byte for each.
public sealed partial class LAllianceMgr
{
    static readonly IReadOnlyList<int> clothKeys = [16000022, 16000023, 16000025, 16000026, 16000027, 16000028, 16000030, 16000031];
    static readonly IReadOnlyList<int> signKeys = [.. Enumerable.Range(16000007, 13)];

    /// <summary>Colours of the banner behind the flag at the alliance's home, one for each cloth.</summary>
    static readonly IReadOnlyList<Color> bannerColors =
        [.. new[] { "#1EC8FF", "#F15174", "#7FD660", "#D268B8", "#C36759", "#E09A50", "#5A7BFF", "#37CCE5" }.Select(Color.Parse)];

    // Cached, since lists can show many flags.
    List<Color>? clothColors, signColors;

    static IEnumerable<CHorde> Hordes => CH<CHorde>.RawList().OrderBy(row => row.Id);

    public static uint Table2UnionFlag(UnionFlagInfo flag) =>
        (uint)((byte)flag.Shading << 24 | (byte)flag.Background << 16 | (byte)flag.Pattern << 8 | (byte)flag.PatternColor);

    public static UnionFlagInfo UnionFlag2Table(uint flag) => new()
    {
        Shading = (byte)(flag >> 24),
        Background = (byte)(flag >> 16),
        Pattern = (byte)(flag >> 8),
        PatternColor = (byte)flag,
    };

    public IReadOnlyList<int> GetUnionFlagBgDisplayKey() => clothKeys;

    public IReadOnlyList<int> GetUnionFlagDisplayKey() => signKeys;

    /// <summary>The colours of the cloth, one for each horde.</summary>
    public IReadOnlyList<Color> GetUnionFlagBgColorList() => clothColors ??= [.. Hordes.Select(row => Color.Parse(row.BgColor))];

    /// <summary>The colours of the sign: those of the first horde, whatever the id.</summary>
    public IReadOnlyList<Color> GetAllianceColorBar(int hordeId = 0) =>
        signColors ??= ReadColors(CH<CHorde>.RawList().FirstOrDefault()?.IconColor);

    public IReadOnlyList<Color> GetAllianceBannerColorBar() => bannerColors;

    /// <summary>Returns the first horde's id if the index is out of range, and 0 if there are no hordes.</summary>
    public int GetHordeIdByIndex(int index) => (Hordes.ElementAtOrDefault(index) ?? Hordes.FirstOrDefault())?.Id ?? 0;

    /// <summary>Returns 0 if the horde doesn't exist.</summary>
    public int GetHordeColorIndex(int hordeId) => Math.Max(0, Hordes.ToList().FindIndex(row => row.Id == hordeId));

    /// <summary>Converts a number with six hexadecimal digits to a colour.</summary>
    public static Color ConverHex2Rgb(int hex) => new((hex >> 16 & 255) / 255f, (hex >> 8 & 255) / 255f, (hex & 255) / 255f);

    /// <inheritdoc cref="GetUnionFlagDisplayInfo(UnionFlagInfo, out int, out Color, out int, out Color)"/>
    public void GetUnionFlagDisplayInfo(
        uint flag, out int flagBgDisplayKey, out Color flagBgColor, out int flagDisplayKey, out Color flagColor) =>
        GetUnionFlagDisplayInfo(UnionFlag2Table(flag), out flagBgDisplayKey, out flagBgColor, out flagDisplayKey, out flagColor);

    /// <summary>Finds the display keys and colours of a flag's cloth and sign; 0 and white if the tables contain no colours.</summary>
    public void GetUnionFlagDisplayInfo(
        UnionFlagInfo flag, out int flagBgDisplayKey, out Color flagBgColor, out int flagDisplayKey, out Color flagColor)
    {
        var cloths = GetUnionFlagBgColorList();
        var signs = GetAllianceColorBar();
        flagBgDisplayKey = 0;
        flagBgColor = Color.White;
        flagDisplayKey = 0;
        flagColor = Color.White;
        if (cloths is [] || signs is []) return;

        flagBgDisplayKey = At(clothKeys, flag.Shading);
        flagBgColor = At(cloths, flag.Background);
        flagDisplayKey = At(signKeys, flag.Pattern);
        flagColor = At(signs, flag.PatternColor);
    }

    /// <summary>Creates a random flag. The cloth has the colour of the player's horde.</summary>
    public UnionFlagInfo RandomUnionFlagDisplayInfo() => new()
    {
        Shading = Random.Shared.Next(clothKeys.Count),
        Background = GetHordeColorIndex(LPlayer.I.Horde),
        Pattern = Random.Shared.Next(signKeys.Count),
        PatternColor = Random.Shared.Next(GetAllianceColorBar().Count),
    };

    /// <summary>Returns the first element if the index is out of range.</summary>
    static T At<T>(IReadOnlyList<T> table, int index) => index >= 0 && index < table.Count ? table[index] : table[0];

    static List<Color> ReadColors(IEnumerable<string>? texts)
    {
        List<Color> colors = [];
        foreach (string text in texts ?? [])
            if (Color.TryParse(text, out var color)) colors.Add(color);
        return colors;
    }
}
