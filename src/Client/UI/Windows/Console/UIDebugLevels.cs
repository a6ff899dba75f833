using Skeln.Map;

namespace UI;

/// <summary>
/// Lists the types of map objects seen at each zoom level, with the kinds of owners. The list grows while the camera moves.
/// </summary>
public sealed class UIDebugLevels(SceneObject root) : UIWidgetBase(root)
{
    [PopupField("Viewport/Content/Units")] Text txtUnits;

    public void Refresh()
    {
        if (Map.currentMap?.data.lodManager is not { } levels) return;

        if (levels.GetLOD(MapMgr.CurrentLod) is { } current) Note(current.displayingUnits);
        var lines = LevelsOf(levels).Select((level, number) => $"{number}  {level.cameraHeight:0}   {Summary(level.displayingUnits)}");
        txtUnits.Value = string.Join('\n', lines);
    }

    protected override void OnInit() => rootObj.Child("BtnCopy").OnClick(() =>
    {
        if (Map.currentMap?.data.lodManager is { } levels)
            App.Clipboard = $"[{string.Join(",\n", LevelsOf(levels).Select(level => level.GetUnitString()))}]";
    });

    /// <summary>Lists each type of object with the kinds of owners.</summary>
    static string Summary(List<MapLODManager.MapLODUnit> units)
    {
        var kinds = units.GroupBy(shown => shown.unit, shown => shown.relation);
        return string.Join(", ", kinds.Select(kind => $"{kind.Key} ({string.Join(", ", kind)})"));
    }

    static void Note(List<MapLODManager.MapLODUnit> seenUnits)
    {
        foreach (var entity in RMapEntityManager.I.Entities)
        {
            if (entity is not { IsHiddenByPlayer: false, EntityInfo: { } info }) continue;
            if (entity.Picture.Alive?.FindBelow<Renderer>() is not { IsRunning: true }) continue;

            var shown = new MapLODManager.MapLODUnit($"{info.type}".Replace("MapUnit", ""), MapOwner.Of(info));
            if (!seenUnits.Contains(shown)) seenUnits.Add(shown);
        }
    }

    static IEnumerable<MapLODManager.LOD> LevelsOf(MapLODManager levels) =>
        Enumerable.Range(0, levels.lodCount).Select(level => levels.GetLOD(level)!);
}
