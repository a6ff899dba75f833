using Game.Sprite;
using static Game.Map.MapLand.MapLandStatusType;

namespace Game.Data;

/// <summary>The towers of the merge board, one for each tower object of its scene. A tower's id is its place among them.</summary>
public sealed class MapTowerInfo
{
    public MapTowerInfo() => InitMapTowerInfo();

    public List<MapLandInfo> TowerList { get; private set; } = [];

    public void InitMapTowerInfo()
    {
        TowerList =
        [
            .. (GameInstance.TowerLandList ?? []).Select((tower, id) => new MapLandInfo(MapLandType.LAND_TOWER, id, tower.Transform)),
        ];
        foreach (var land in TowerList) land.ShowLook(isOpen: true);
    }

    public bool HaveSelectObj(SceneObject obj) => GetMapLandInfoByObj(obj) != null;

    public MapLandInfo? GetMapLandInfoByObj(SceneObject obj) => TowerList.Find(land => land.landTran == obj.Transform);

    public MapLandInfo? GetMapLandInfoByID(int id) => TowerList.Find(land => land.landId == id);

    public void UpdateMapLandInfo(MapLandInfo? info, SpriteData? data)
    {
        if (info == null) return;

        info.UpdateSoldier(data);
        data?.MapLandInfo = info;
    }

    public List<SpriteData> GetAllSoldier() =>
        [.. TowerList.Where(land => land.landStatusType == SOLDIER).Select(land => land.landSoldierData!)];

    /// <param name="towerData">A value for each tower: 0 locks it, 1 opens it, any other leaves it as it is.</param>
    /// <param name="useAnim">A tower that opens now rises from the ground.</param>
    public void SetTowerUnlockData(IReadOnlyList<int> towerData, bool useAnim)
    {
        foreach (var land in TowerList)
        {
            int state = towerData[land.landId];
            if (state is not (0 or 1)) continue;

            var tower = land.landTran!.SceneObject.Children[0];
            bool isOpen = state == 1;
            bool rises = isOpen && !tower.Active;
            land.SetOpen(isOpen);
            if (rises && useAnim) tower.Find<Animation>()?.Play("TowerAnim");
        }

        ShowEmptyTowerEffect(null);
    }

    /// <summary>Brings the hint on empty towers up to date, for one land or, with null, for all.</summary>
    public void ShowEmptyTowerEffect(MapLandInfo? selectMapData)
    {
        List<MapLandInfo> lands = selectMapData != null ? [selectMapData] : TowerList;
        foreach (var land in lands)
        {
            bool isEmptyTower = land is { landType: MapLandType.LAND_TOWER, landStatusType: OPEN };
            if (isEmptyTower && LevelGameData.I.CurrGameLevel > 0)
                ShowHint(land);
            else
                RemoveHint(land);
        }
    }

    /// <summary>Locks the look of all towers and forgets them.</summary>
    public void Clear()
    {
        foreach (var land in TowerList)
        {
            RemoveHint(land);
            land.ShowLook(isOpen: false);
        }

        TowerList.Clear();
    }

    static void ShowHint(MapLandInfo land)
    {
        if (land.emptyTowerEffect != null) return;

        land.emptyTowerEffect = Effect.EffectManager.I.GetIdleEffectInfo(EffectConst.MAP_TA_ZHIYIN);
        land.emptyTowerEffect.PlayEffect(land.GetLandPos(), autoDestory: false);
    }

    static void RemoveHint(MapLandInfo land)
    {
        land.emptyTowerEffect?.HideAndDestory();
        land.emptyTowerEffect = null;
    }
}
