namespace UI;

/// <summary>Pictures of fortresses and flags in windows.</summary>
static class TerritoryPicture
{
    public const string Folder = "AllianceFortress";

    /// <summary>
    /// Shows a fortress or flag. A fortress has the picture given in its row, if any; everything else has the colour of the alliance's
    /// territory.
    /// </summary>
    public static void Show(Image image, CUnionTerritory row, long allianceId)
    {
        bool isFlag = row.TerritoryType == UnionTerritoryType.Flag;
        if (!isFlag && row.PreviewAsset > 0)
            UIHelper.SetImage(image, row.PreviewAsset, Folder);
        else
            UIHelper.SetImage(image, $"map/{(isFlag ? "flag" : "fort")}_{TerritoryUtils.GetClothColor(allianceId)}");
    }
}
