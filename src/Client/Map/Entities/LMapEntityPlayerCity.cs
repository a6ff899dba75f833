namespace Logic;

/// <summary>Players' cities. Those of the player and their alliance are kept even when they are out of view.</summary>
public sealed class LMapEntityPlayerCity() : LMapEntityModule(MapUnitPlayerCity)
{
    /// <summary>Used for cities without a record.</summary>
    const int UnknownSkin = 13121002;

    const int DefaultSkin = 13121001;

    public int GetCitySkinID(EntityInfo? entity) => entity?.PlayerCity?.r8SkinID ?? UnknownSkin;

    /// <inheritdoc cref="GetCitySkinID(EntityInfo)"/>
    public int GetCitySkinID(long id) => GetCitySkinID(LMapEntityManager.I.GetEntityInfo(id));

    public int GetCityLevel(long id) => LMapEntityManager.I.GetEntityInfo(id)?.PlayerCity?.level ?? 0;

    public CR8Sence? GetCitySkinInfo(int id)
    {
        if (CH<CR8Sence>.I(id) is { } skin) return skin;

        Log.Warning($"Sence配置不存在该皮肤Id{id}，使用默认皮肤");
        return CH<CR8Sence>.I(DefaultSkin);
    }

    /// <summary>Returns the key of the city's model. A skin can have several, depending on the castle's level.</summary>
    public int GetDisplayKey(long id) =>
        LMapEntityManager.I.GetEntityInfo(id) is { } city ? AppearanceOf(city).Asset : GetCitySkinInfo(UnknownSkin)?.Asset ?? -1;

    public override void UpdateEntity(EntityInfo entity)
    {
        base.UpdateEntity(entity);
        EventMgr.FireEvent(TEventType.PlayerProtect);
        EventMgr.FireEvent(TEventType.EntityCityUpdate, entity);
    }

    public override int GetOccupyRadius(EntityInfo entity) => AppearanceOf(entity).Occupied / 1000;

    public override float GetBlockRadius(EntityInfo entity) => AppearanceOf(entity).Blocked / 1000;

    protected override bool CanLeave(EntityInfo entity) => !entity.IsPlayerSelfOwned && !entity.IsAlly;

    (int Asset, int Occupied, int Blocked) AppearanceOf(EntityInfo city)
    {
        int skinId = GetCitySkinID(city);
        if (TableSet.Current.CityVariant(skinId, city.PlayerCity?.level ?? 0) is { } variant)
            return (variant.Asset, variant.ExclusionRadius, variant.CollisionRadius);

        return GetCitySkinInfo(skinId) is { } skin ? (skin.Asset, skin.ExclusionRadius, skin.CollisionRadius) : default;
    }
}
