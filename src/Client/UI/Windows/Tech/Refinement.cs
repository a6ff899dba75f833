namespace UI;

/// <summary>What the windows about a refinement have in common.</summary>
static class Refinement
{
    /// <summary>Fills the upper part: the technology, and a star for each finished task.</summary>
    public static void Show(int type, Text name, Image icon, SceneObject stars)
    {
        var tech = Research.Of(type);
        name.Value = tech.Name;
        tech.ShowIcon(icon);
        int done = TechLappingData.I.GetTaskCompleteNum(type);
        for (int star = 1; star <= TechLappingData.MAX_TASK; star++)
            stars.Child($"{star}/actitive").Active = star <= done;
    }

    /// <summary>One line for each bonus.</summary>
    /// <param name="withSign">Puts the row's sign before the value.</param>
    public static string BonusText(int type, bool withSign)
    {
        var row = CH<CR8TechLapping>.I(type)!;
        return string.Join("\n", row.AddBuffProperty.Select((_, place) => BonusText(row, place, "gain", withSign)));
    }

    /// <summary>Where there is room for one bonus, it is the last; it stands on light paper.</summary>
    public static string LastBonusText(CR8TechLapping row) =>
        row.AddBuffProperty.Count > 0 ? BonusText(row, row.AddBuffProperty.Count - 1, "good", withSign: true) : "";

    static string BonusText(CR8TechLapping row, int place, string color, bool withSign)
    {
        int id = row.AddBuffProperty[place];
        string value = Research.ValueText(id, row.AddBuffPropertyValue[place]);
        if (withSign) value = SignOf(row, place) + value;
        return $"{Research.PropertyName(id)} {UIHelper.Colored(value, color)}";
    }

    static string SignOf(CR8TechLapping row, int place)
    {
        string? key = row.BuffShow.ElementAtOrDefault(place);
        return key is null or "0" ? "" : LocalizationMgr.Get(key);
    }

    public static string Colored(string text, bool isGood = true) => UIHelper.Colored(text, isGood ? "gain" : "loss");
}
