namespace Dizi.UI;

/// <summary>Sets images to pictures of the stages.</summary>
public static class UICmpTools
{
    /// <summary>A name that ends in ".png" is a whole path.</summary>
    public static void SetImage(Image? image, string resPath, bool useNativeSize = false, bool asyncMode = true)
    {
        string path = resPath.EndsWith(".png") ? resPath : $"{ResourceDict.DiziUITexturePath}{resPath}.png";
        UIHelper.SetImageAt(image, path, resPath, useNativeSize, asyncMode);
    }

    public static void SetImage(Image? image, string atlasName, string textureName, bool asyncMode = true)
    {
        string path = $"{ResourceDict.DIZI_UI_ATLAS}/{atlasName}/{textureName}.png";
        UIHelper.SetImageAt(image, path, textureName, useNaticeSize: false, asyncMode);
    }

    public static void SetSoldierIconImg(Image? image, string textureName) => SetImage(image, "SoldiersCardAtlas", textureName);

    public static void SetSoldierHeadIcon(Image? image, string textureName) => SetImage(image, "SoldierHeadIconAtlas", textureName);

    public static void SetSoldierPicture(Image? image, string textureName, bool asyncMode = true) =>
        SetImage(image, "SoldierPictureAtlas", textureName, asyncMode);

    /// <summary>Sets the colour of the frame's paper. Rarities other than 2 to 4 are green.</summary>
    public static void SetSoldierRankImg(Image? image, int rarity) => UIHelper.SetQualityPaper(image, rarity is >= 2 and <= 4 ? rarity : 1);

    public static string GetRankBgName(int rarity) => UIHelper.Pick(rarity, "Green", "Green", "Blue", "Purple", "Orange") + "Rank";
}
