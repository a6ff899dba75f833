using Skeln.Map;

namespace Logic;

/// <summary>
/// The area of an event in the server's chronicle. Its border is red. Unless the centre belongs to an alliance, an imaginary one owns the
/// land during the event. The game has no such events.
/// </summary>
public static class ChronicleEventAreaMgr
{
    /// <summary>Id of the imaginary alliance.</summary>
    const long EventOwner = 1234456789;

    const int LandType = 10;

    static readonly Color red = Color.Parse("#CB3A2D");
    static TerritoryLine? field;

    /// <param name="pos1">A corner of the area. The second position is the opposite one.</param>
    public static void SetEventArea(Vector3 pos1, Vector3 pos2, bool visible)
    {
        field?.Destroy();
        field = null;
        if (TerritoryUtils.TerritoryLayer is not { } land) return;

        var center = (pos1 + pos2) / 2;
        var size = Vector3.Abs(pos2 - pos1);
        if (!visible)
        {
            land.RemoveRect(EventOwner, (int)center.X, (int)center.Z, isTemp: false);
            return;
        }

        field = land.CreateFrame(Rect.Between((center - size / 2).XZ, (center + size / 2).XZ), red);
        Claim(land, center, size);
    }

    /// <summary>Claims the land for the event, unless its centre belongs to an alliance.</summary>
    static void Claim(MapLayerTerritory land, Vector3 center, Vector3 size)
    {
        long owner = land.GetTerritoryId(center);
        if (owner > 0 && owner != EventOwner)
        {
            D.Error("已存在其它归属 preUnionId={0}", owner);
            return;
        }

        land.SubmitGroup(EventOwner, red);
        land.SubmitRect(
            EventOwner, (int)center.X, (int)center.Z, (int)(size.X * 1000), (int)(size.Z * 1000),
            createTime: 100, isSrc: true, isTemp: false, LandType);
    }
}
