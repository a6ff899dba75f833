namespace Public;

public static partial class UIHelper
{
    public static void SetHeadFrame(SceneObject? go, int headId, int frameId)
    {
        SetFrame(go, frameId);
        SetHead(go, headId);
    }

    /// <summary>If the id is -1, the frame stays unchanged.</summary>
    public static void SetFrame(SceneObject? go, int frameId)
    {
        if (frameId == -1) return;

        SetImage(GetComponent<Image>(go, "Frame"), CH<CAvatarFrame>.I(frameId)?.DisplayKey ?? ConfigID.DEFAULT_FRAMEDK, "PlayerHead");
    }

    public static void SetHead(SceneObject? go, int headId)
    {
        var icon = GetComponent<Image>(go, "Icon").Alive ?? GetComponent<Image>(go, "Mask/Icon");
        if (icon == null) return;

        SetImage(icon, CH<CPlayerAvatar>.I(headId)?.DisplayKey ?? ConfigID.DEFAULT_HEADDK, "PlayerHead");
        icon.Color = icon.Color with { A = 1 };
    }

    /// <summary>0 is the realm's flag; a number without a row shows none.</summary>
    public static void SetNation(Image flag, int nation)
    {
        var row = CH<CNationFlag>.I(nation);
        flag.SceneObject.Active = row != null;
        if (row != null) SetImage(flag, row.DisplayKey, "Flag");
    }

    /// <summary>Shows a flag given in the packed format of the messages.</summary>
    public static void SetAllianceFlag(SceneObject? flagRoot, uint flagInfo) =>
        SetAllianceFlag(flagRoot, LAllianceMgr.UnionFlag2Table(flagInfo));

    public static void SetAllianceFlag(SceneObject? flagRoot, UnionFlagInfo flagInfo)
    {
        LAllianceMgr.I.GetUnionFlagDisplayInfo(flagInfo, out int cloth, out _, out int sign, out _);

        // Without a display key, the flag keeps its current cloth or sign.
        if (cloth != 0) SetImage(GetComponent<Image>(flagRoot, "Bg"), cloth, "Alliance");
        if (sign != 0) SetImage(GetComponent<Image>(flagRoot, "Symbol1"), sign, "Alliance");
    }
}
