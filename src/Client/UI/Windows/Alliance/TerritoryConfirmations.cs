namespace UI;

/// <summary>Confirmation questions about the alliance's buildings.</summary>
static class TerritoryConfirmations
{
    public static void ConfirmRemoval(CUnionTerritory row, Action remove) => UIMsgBox.Warn(
        LocalizationMgr.Get("Union_territory_remove_title"),
        LocalizationMgr.Format("Union_territory_remove_desc", LocalizationMgr.Get(row.Name)), remove, EMsgBoxType.two);
}
