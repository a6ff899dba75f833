namespace UI;

/// <summary>What the player is asked before something happens to the alliance's buildings.</summary>
static class TerritoryQuestions
{
    public static void BeforeRemoving(CUnionTerritory row, Action remove) => UIMsgBox.Warn(
        LocalizationMgr.Get("Union_territory_remove_title"),
        LocalizationMgr.Format("Union_territory_remove_desc", LocalizationMgr.Get(row.Name)), remove, EMsgBoxType.two);
}
