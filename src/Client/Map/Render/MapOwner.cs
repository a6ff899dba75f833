namespace Render;

/// <summary>
/// Whose something on the map is, as its cloth tells: the player's, an ally's, the alliance leader's, another alliance's, or nobody's that
/// counts.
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

    /// <summary>From afar all strangers look alike: the colour of the land tells more.</summary>
    public static string FromAfar(EntityInfo? entity)
    {
        string owner = Of(entity);
        return owner == "foe" ? "other" : owner;
    }

    /// <summary>
    /// A skin may also dye its towns: those of the player and of allies in one colour, all others in another. A share that can't be read
    /// changes nothing.
    /// </summary>
    public static Color DyeOf(EntityInfo? city)
    {
        bool isFriend = city is { IsPlayerSelfOwned: true } or { IsAlly: true };
        var skin = CH<CCitySkin>.I(city?.PlayerCity?.citySkinID ?? 0);
        string dye = skin?.CtiyColor.ElementAtOrDefault(isFriend ? 0 : 1) ?? "";
        float[] shares = [.. dye.Split(',').Select(share => float.TryParse(share, out float value) ? value : 1)];
        return shares is [var red, var green, var blue] ? new(red, green, blue) : Color.White;
    }
}
