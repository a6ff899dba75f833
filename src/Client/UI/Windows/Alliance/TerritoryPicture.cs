namespace UI;

/// <summary>How a fortress or flag looks in a window.</summary>
static class TerritoryPicture
{
    public const string Folder = "AllianceFortress";

    /// <summary>
    /// Shows a fort or a flag. A kind of fortress may have a picture of its own; all else wears the colour of the alliance's land.
    /// </summary>
    public static void Show(Image image, CUnionTerritory row, long allianceId)
    {
        bool isFlag = row.TerritoryType == UnionTerritoryType.Flag;
        if (!isFlag && row.PreviewAsset > 0)
            UIHelper.SetImage(image, row.PreviewAsset, Folder);
        else
            UIHelper.SetImage(image, $"map/{(isFlag ? "flag" : "fort")}_{TerritoryUtils.GetCloth(allianceId)}");
    }
}
