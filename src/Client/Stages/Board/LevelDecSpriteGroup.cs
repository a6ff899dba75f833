namespace Dizi;

/// <summary>Scenery of the battlefield or the merge field. Its flat pictures can be turned, and each road has its own land.</summary>
public sealed class LevelDecSpriteGroup : Component
{
    /// <summary>Contains a folder for each land, named after its number. Pictures with the same name replace each other.</summary>
    const string Pictures = "Art/land/";

    public Vector3 defaultRotation = new(45, 45, 0);

    /// <summary>Only the objects below its child "Decoration" are turned, not the ground.</summary>
    public SceneObject Land;

    /// <summary>Number of the land. The template contains the pictures of the first one.</summary>
    internal int ShownLand { get; private set; } = 1;

    Transform[] Decorations => field ??=
        [.. Land.Child("Decoration").AllBelow<SpriteRenderer>(inactive: true).Select(picture => picture.Transform)];

    public void SetRotation(Vector3 rotation)
    {
        foreach (var picture in Decorations) picture.Alive?.LocalEuler = rotation;
    }

    /// <summary>Shows the land that the player has chosen, or else that of the stage's road.</summary>
    public void ShowLand(int stage)
    {
        int chosen = ShopSkinMgr.I.GetSelectSkinData(ShopSkinEnum.internalSkin)?.cfg?.Group ?? 0;
        int land = chosen > 0 ? chosen : TableSet.Current.Stage(stage).MapShow;
        if (land != ShownLand) ApplyLand(land);
        Land.Active = true;
        foreach (var sprite in Land.AllBelow<SpriteRenderer>()) sprite.Picture.Alive?.PrepareForWorld();
    }

    protected override void OnDisable() => SetRotation(defaultRotation);

    /// <summary>Replaces the pictures for which the land has its own version. Others, such as banners, stay the same.</summary>
    void ApplyLand(int land)
    {
        ShownLand = land;
        if (Content.Load<PictureAtlas>($"{Pictures}{land}") is not { } pictures)
        {
            D.Error($"There are no pictures of land {land}");
            return;
        }

        foreach (var sprite in Land.AllBelow<SpriteRenderer>(inactive: true))
            if (sprite.Picture.Alive is { } shown) sprite.Picture = pictures.Find(shown.Name) ?? shown;
    }
}
