using Skeln.Map;

namespace Render;

/// <summary>
/// For debugging <see cref="MapVisionTile"/>. Registers each area that alliances fight over on its square, and shows or hides the building
/// there when the square enters or leaves the view.
/// </summary>
public static class VisionTileDebug
{
    static IEnumerable<EntityAllianceWarBuilding> WarBuildings => RMapEntityManager.I.Entities.OfType<EntityAllianceWarBuilding>();

    public static void Set(bool on)
    {
        MapVisionTile.Debug = on;
        var places = CH<CUnionWarArea>.RawList().Select(area => new Vector3(area.CoordX, 0, area.CoordY));
        if (on)
        {
            foreach (var place in places) MapVisionTile.OnAddObjectData(place);
            MapVisionTile.Register(ShowBuildings);
        }
        else
        {
            foreach (var place in places) MapVisionTile.OnRemoveObjectData(place);
            MapVisionTile.UnRegister(ShowBuildings);
            LMapEntityManager.I.ReleaseStaleEntities();
        }

        foreach (var building in WarBuildings)
        {
            building.OnLodChange(MapMgr.CurrentLod, MapCameraMgr.currentCameraHeight);
            building.Refresh();
        }
    }

    static void ShowBuildings(int tile, bool shown)
    {
        foreach (var building in WarBuildings)
            if (MapVisionTile.IndexAt(building.Position) == tile) building.SetVisable(shown);
    }
}
