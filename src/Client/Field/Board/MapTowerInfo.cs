using Game.Sprite;
using static Game.Map.MapLand.MapLandStatusType;

namespace Game.Data;

/// <summary>The towers of the merge field. A tower's id is its index in the template's list.</summary>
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
        foreach (var land in TowerList) land.ShowOpenState(isOpen: true);
    }

    public bool HaveSelectObj(SceneObject obj) => GetMapLandInfoByObj(obj) != null;

    public MapLandInfo? GetMapLandInfoByObj(SceneObject obj) => TowerList.Find(land => land.landTran == obj.Transform);

    public MapLandInfo? GetMapLandInfoByID(int id) => TowerList.Find(land => land.landId == id);

    public void UpdateMapLandInfo(MapLandInfo? info, SpriteData? data) => info?.UpdateSoldier(data);

    public List<SpriteData> GetAllSoldier() =>
        [.. TowerList.Where(land => land.landStatusType == SOLDIER).Select(land => land.landSoldierData!)];

    /// <param name="towerData">One value per tower: 0 locks it, 1 unlocks it, anything else leaves it unchanged.</param>
    /// <param name="useAnim">Whether newly unlocked towers rise from the ground.</param>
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

        ShowEmptyTowerEffect();
    }

    /// <summary>Updates the hints on empty towers.</summary>
    public void ShowEmptyTowerEffect()
    {
        foreach (var land in TowerList) land.UpdateHint();
    }

    /// <summary>Shows all towers as locked and clears the list.</summary>
    public void Clear()
    {
        foreach (var land in TowerList)
        {
            land.RemoveHint();
            land.ShowOpenState(isOpen: false);
        }

        TowerList.Clear();
    }
}
