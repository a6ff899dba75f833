namespace UI;

/// <summary>Common functions of the windows for refining a technology.</summary>
static class Refinement
{
    /// <summary>Fills the header with the technology, and a star for each completed task.</summary>
    public static void Show(int type, Text name, Image icon, SceneObject stars)
    {
        var tech = Research.Of(type);
        name.Value = tech.Name;
        tech.ShowIcon(icon);
        int done = TechLappingData.I.GetTaskCompleteNum(type);
        for (int star = 1; star <= TechLappingData.MAX_TASK; star++)
            stars.Child($"{star}/actitive").Active = star <= done;
    }

    /// <summary>Text with one line per bonus.</summary>
    /// <param name="withSign">Whether to prefix the value with the sign from the row.</param>
    public static string BonusText(int type, bool withSign)
    {
        var row = CH<CR8TechLapping>.I(type)!;
        return string.Join("\n", row.AddBuffProperty.Select((_, place) => BonusText(row, place, "gain", withSign)));
    }

    /// <summary>Text with the last bonus, for places with room for only one. Uses a colour for light backgrounds.</summary>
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
