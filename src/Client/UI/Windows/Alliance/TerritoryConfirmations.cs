namespace UI;

/// <summary>Asks for confirmation before a building of the alliance is removed.</summary>
static class TerritoryConfirmations
{
    public static void ConfirmRemoval(CUnionTerritory row, Action remove) => UIMsgBox.Warn(
        LocalizationMgr.Get("Union_territory_remove_title"),
        LocalizationMgr.Format("Union_territory_remove_desc", LocalizationMgr.Get(row.Name)), remove, EMsgBoxType.two);
}
