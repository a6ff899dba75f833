using Game.Sprite;
using static Game.Map.MapLand.MapLandStatusType;
using EffectManager = Game.Effect.EffectManager;

namespace Game.Map.MapLand;

/// <summary>The lands on which soldiers wait to be merged. The first ones are open.</summary>
public sealed class MapComposeInfo
{
    public MapLandInfo[] ComposeSoldierArr { get; private set; } =
        [.. (GameInstance.SoldierBornLandList ?? []).Select((land, id) => new MapLandInfo(MapLandType.LAND_SOLDIER, id, land.Transform))];

    /// <param name="synthesisPosNum">How many are open.</param>
    public void SetComposeUnlockData(int synthesisPosNum)
    {
        foreach (var land in ComposeSoldierArr) land.SetOpen(land.landId < synthesisPosNum);
    }

    public void UpdateMapLandInfo(MapLandInfo info, SpriteData? data) => info.UpdateSoldier(data);

    /// <summary>The first free one; null when all are taken.</summary>
    public MapLandInfo? GetMapLandInfo() => Array.Find(ComposeSoldierArr, land => land.landStatusType == OPEN);

    public MapLandInfo? GetMapLandInfoByObj(SceneObject obj) => Array.Find(ComposeSoldierArr, land => land.landTran == obj.Transform);

    /// <summary>The land whose soldier a tapped tower gets: that of the best one, of equals the first.</summary>
    public MapLandInfo? GetLevelMaxSoldier() =>
        ComposeSoldierArr.Where(land => land.landSoldierData is { IsUseAutoMerage: false }).MaxBy(land => land.landSoldierData!.Level);

    /// <summary>Lets all open lands flash, since there is no room.</summary>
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
