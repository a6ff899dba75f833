using Game.Effect;
using Game.Level;
using Game.Sprite;
using static Game.Map.MapLand.MapLandType;
using EffectManager = Game.Effect.EffectManager;

namespace Game.Data;

/// <summary>The plots of the merge field: the towers, the plots for merging, and the "shark", a tent where soldiers are sold.</summary>
public sealed class MapGameData : SessionIns<MapGameData>
{
    readonly List<EffectInfo> effectList = [];
    MapTowerInfo? mapTowerInfo;
    MapComposeInfo? mapComposeInfo;
    MapLandInfo? sharkLandInfo;

    public MapTowerInfo MapTowerInfo => mapTowerInfo ??= new();

    public MapComposeInfo MapComposeInfo => mapComposeInfo ??= new();

    public MapLandInfo SharkLandInfo => sharkLandInfo ??= new(LAND_DESTORY, 0, GameInstance.SharkTran);

    IEnumerable<MapLandInfo> Lands => MapTowerInfo.TowerList.Concat(MapComposeInfo.ComposeSoldierArr);

    /// <summary>Returns the type of the object's plot. Anything that is neither a tower nor a merge plot counts as the shark.</summary>
    public MapLandType GetMapType(SceneObject obj)
    {
        if (MapTowerInfo.HaveSelectObj(obj)) return LAND_TOWER;
        return MapComposeInfo.GetMapLandInfoByObj(obj) != null ? LAND_SOLDIER : LAND_DESTORY;
    }

    public MapLandInfo? GetMapData(SceneObject obj, MapLandType landType) => landType switch
    {
        LAND_TOWER => MapTowerInfo.GetMapLandInfoByObj(obj),
        LAND_SOLDIER => MapComposeInfo.GetMapLandInfoByObj(obj),
        LAND_DESTORY => SharkLandInfo,
        _ => null,
    };

    /// <inheritdoc cref="MapLandInfo.UpdateSoldier"/>
    public void UpdateMapLandInfo(MapLandInfo? info, SpriteData? data) => info?.UpdateSoldier(data);

    /// <summary>Highlights all soldiers of the same kind and level as the selected one.</summary>
    public void PlayPrompt(SpriteData soldierData, MapLandInfo selectMapData)
    {
        RemovePromptEffects();
        foreach (var land in Lands)
        {
            bool isEqual = land != selectMapData && land.landSoldierData?.SpriteId == soldierData.SpriteId;
            if (!isEqual || SoldierOn(land) is not { } partner) continue;

            partner.PlayMotion("solder_prompt");
            var mark = EffectManager.I.GetIdleEffectInfo(EffectConst.MAP_SOLDIER_SELECT);
            mark.PlayEffect(partner, land.GetLandPos(), autoDestory: false);
            effectList.Add(mark);
        }
    }

    /// <summary>Removes the highlights of <see cref="PlayPrompt"/>, and stops the motions of all soldiers.</summary>
    public void StopAnim()
    {
        foreach (var land in Lands) SoldierOn(land)?.StopMotion();
        RemovePromptEffects();
    }

    /// <summary>Called when the field is loaded or unloaded. The plots are created again on next use.</summary>
    public void Dispose()
    {
        RemovePromptEffects();
        mapTowerInfo?.Clear();
        mapComposeInfo?.Clear();
        mapTowerInfo = null;
        mapComposeInfo = null;
        sharkLandInfo = null;
    }

    static TSoldier? SoldierOn(MapLandInfo land) =>
        land.landSoldierData is { } data ? GameLevelManager.I.Soldier?.GetSoldierDataByID(data.Id) : null;

    void RemovePromptEffects()
    {
        foreach (var mark in effectList) mark.HideAndDestory();
        effectList.Clear();
    }
}
