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

    /// <summary>From afar all strangers look alike; the land tells more.</summary>
    public static string FromAfar(EntityInfo? entity) => Of(entity) is var owner and not "foe" ? owner : "other";
}

/// <summary>Shows its picture in the colour of the owner: Art is the path of the pictures up to that.</summary>
public sealed class OwnerPicture : Component
{
    public string Art = "";

    public void Show(string owner)
    {
        var sprite = SceneObject.Get<SpriteRenderer>();
        sprite.Picture = ResourceMgr.LoadSprite($"Art/{Art}_{owner}");
        sprite.IsSeenCloseUp = true;
    }
}
