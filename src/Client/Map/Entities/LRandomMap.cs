using Skeln.Map;

namespace Logic;

/// <summary>The fixed places on this server's map: altars, and the buildings that alliances fight over.</summary>
public sealed class LRandomMap : SessionIns<LRandomMap>
{
    const int DefaultUnitTable = 1001;
    const int RANDOM_MAP_QUAD_TREE_MAX_DEPTH = 6;

    RandomMapQuadTree? tree;

    /// <summary>Runs again at a reconnect.</summary>
    public void Init(int serverId)
    {
        int table = CH<CMapSize>.I(serverId) is { RandomUnit: > 0 } row ? row.RandomUnit : DefaultUnitTable;
        CTypeName.UpdateCfgTypePathIns(typeof(CRandomMapUnit), TableSet.PositionsFile(table));
        CH<CRandomMapUnit>.UnInit();

        var units = CH<CRandomMapUnit>.RawList();
        LRandomMapBuilding.I.InitInfo(units);
        tree = new(new(0, 0, MapMgr.WorldSize, MapMgr.WorldSize), RANDOM_MAP_QUAD_TREE_MAX_DEPTH);
        units.ForEach(tree.AddObject);
    }

    public List<CRandomMapUnit> GetIntersectionObjListInRect(Rect rect)
    {
        List<CRandomMapUnit> found = [];
        tree?.GetIntersection(rect, found);
        return found;
    }
}
