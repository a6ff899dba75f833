namespace Render;

/// <summary>Shows a picture in the owner's colour.</summary>
public sealed class OwnerPicture : Component
{
    /// <summary>The path of the pictures below "Art/", without the suffix for the owner.</summary>
    public string Art = "";

    public void Show(string owner, Color? dye = null)
    {
        var sprite = SceneObject.Get<SpriteRenderer>();
        if (dye != null) sprite.Color = dye.Value;
        sprite.Picture = ResourceMgr.LoadSprite($"Art/{Art}_{owner}");
        sprite.IsSeenCloseUp = true;
    }
}
