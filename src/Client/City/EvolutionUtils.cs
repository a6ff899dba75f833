namespace UI;

public static class EvolutionUtils
{
    /// <summary>The tint of a soldier's picture: a shadow until the step is ready.</summary>
    public static Color GetEvolutionStateColor(bool isReady) => isReady ? Color.White : Color.Parse("3C3C3CBD");

    /// <summary>The soldier in the look of that level, with its name.</summary>
    public static void ShowLook(Image picture, Text name, CR8Evolution row)
    {
        UIHelper.SetImage(picture, row.Icon, "SoldierPaint", asyncMode: false);
        name.Value = $"{LocalizationMgr.Get(row.Name)} {row.EvolutionLevel}";
    }

    /// <summary>A bonus as windows show it: 0.125 is "12.5%".</summary>
    public static string Percent(float bonus) => FormattableString.Invariant($"{bonus * 100:0.0}%");
}
