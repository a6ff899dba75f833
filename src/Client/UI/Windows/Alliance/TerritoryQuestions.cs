namespace UI;

/// <summary>Confirmation questions about the alliance's buildings.</summary>
static class TerritoryQuestions
{
    public static void BeforeRemoving(CUnionTerritory row, Action remove) => UIMsgBox.Warn(
        LocalizationMgr.Get("Union_territory_remove_title"),
        LocalizationMgr.Format("Union_territory_remove_desc", LocalizationMgr.Get(row.Name)), remove, EMsgBoxType.two);
}
