namespace Render;

/// <summary>Shows its picture in the colour of the owner.</summary>
public sealed class OwnerPicture : Component
{
    /// <summary>The path of its pictures up to the name of the owner.</summary>
    public string Art = "";

    public void Show(string owner, Color? dye = null)
    {
        var sprite = SceneObject.Get<SpriteRenderer>();
        if (dye != null) sprite.Color = dye.Value;
        sprite.Picture = ResourceMgr.LoadSprite($"Art/{Art}_{owner}");
        sprite.IsSeenCloseUp = true;
    }
}
