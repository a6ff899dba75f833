namespace Render;

/// <summary>
/// The owner of an entity, as shown by its colour: the player, an ally, the leader of the alliance, another alliance, or anyone else.
/// </summary>
public static class MapOwner
{
    public static string Of(EntityInfo? entity) => entity switch
    {
        { IsPlayerSelfOwned: true } => "mine",
        { IsAlly: true } => entity.owner?.ID == LAllianceMgr.I.GetUnionLeaderId() ? "leader" : "ally",
        { owner.unionID: > 0 } => "foe",
        _ => "other",
    };

    /// <summary>Like <see cref="Of"/>, but doesn't distinguish other alliances from players without one.</summary>
    public static string ForFarView(EntityInfo? entity)
    {
        string owner = Of(entity);
        return owner == "foe" ? "other" : owner;
    }

    /// <summary>
    /// Returns the colour in which a skin tints its cities: one for those of the player and of allies, another for all others. Values that
    /// can't be parsed count as 1. Always white in the game, since its table has no such skins.
    /// </summary>
    public static Color TintOf(EntityInfo? city)
    {
        bool isFriend = city is { IsPlayerSelfOwned: true } or { IsAlly: true };
        var skin = CH<CCitySkin>.I(city?.PlayerCity?.citySkinID ?? 0);
        string dye = skin?.CtiyColor.ElementAtOrDefault(isFriend ? 0 : 1) ?? "";
        float[] channels = [.. dye.Split(',').Select(channel => float.TryParse(channel, out float value) ? value : 1)];
        return channels is [var red, var green, var blue] ? new(red, green, blue) : Color.White;
    }
}
