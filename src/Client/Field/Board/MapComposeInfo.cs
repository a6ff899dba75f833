using Game.Sprite;
using static Game.Map.MapLand.MapLandStatusType;
using EffectManager = Game.Effect.EffectManager;

namespace Game.Map.MapLand;

/// <summary>The plots where soldiers wait to be merged. They are unlocked in order.</summary>
public sealed class MapComposeInfo
{
    public MapLandInfo[] ComposeSoldierArr { get; private set; } =
        [.. (GameInstance.SoldierBornLandList ?? []).Select((land, id) => new MapLandInfo(MapLandType.LAND_SOLDIER, id, land.Transform))];

    /// <param name="synthesisPosNum">Number of unlocked plots.</param>
    public void SetComposeUnlockData(int synthesisPosNum)
    {
        foreach (var land in ComposeSoldierArr) land.SetOpen(land.landId < synthesisPosNum);
    }

    public void UpdateMapLandInfo(MapLandInfo info, SpriteData? data) => info.UpdateSoldier(data);

    /// <summary>Returns the first free plot; null if there is none.</summary>
    public MapLandInfo? GetMapLandInfo() => Array.Find(ComposeSoldierArr, land => land.landStatusType == OPEN);

    public MapLandInfo? GetMapLandInfoByObj(SceneObject obj) => Array.Find(ComposeSoldierArr, land => land.landTran == obj.Transform);

    /// <summary>Returns the plot with the highest-level soldier, except those being merged automatically. Null if there is none.</summary>
    public MapLandInfo? GetLevelMaxSoldier() =>
        ComposeSoldierArr.Where(land => land.landSoldierData is { IsUseAutoMerage: false }).MaxBy(land => land.landSoldierData!.Level);

    /// <summary>Makes all unlocked plots flash, to show that there is no room.</summary>
    public void PlayErrorEffect()
    {
        foreach (var land in ComposeSoldierArr)
        {
            if (land.landStatusType != LOCK)
                EffectManager.I.GetIdleEffectInfo(EffectConst.MAP_LAND_GET).PlayEffect(land.GetLandPos());
        }
    }

    public void Clear() => ComposeSoldierArr = [];
}
