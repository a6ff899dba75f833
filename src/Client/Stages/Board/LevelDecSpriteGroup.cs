namespace Dizi;

/// <summary>The scenery of the battle field. Its flat pictures turn with the camera, and each road leads through a land of its own.</summary>
public sealed class LevelDecSpriteGroup : Component
{
    /// <summary>Below it each land has a folder, named by its number. All call their pictures alike.</summary>
    const string Pictures = "Art/land/";

    public Vector3 defaultRotation = new(45, 45, 0);

    /// <summary>Only what is below its child "Decoration" turns; the ground lies still.</summary>
    public SceneObject Land;

    /// <summary>The land's number. The template has the pictures of the first.</summary>
    internal int ShownLand { get; private set; } = 1;

    Transform[] Upright => field ??=
        [.. Land.Child("Decoration").AllBelow<SpriteRenderer>(inactive: true).Select(picture => picture.Transform)];

    public void SetRotation(Vector3 rotation)
    {
        foreach (var picture in Upright) picture.Alive?.LocalEuler = rotation;
    }

    /// <summary>Shows the land that the player has chosen, or else that of the stage's road.</summary>
    public void ShowLand(int stage)
    {
        int chosen = ShopSkinMgr.I.GetSelectSkinData(ShopSkinEnum.internalSkin)?.cfg?.Group ?? 0;
        int land = chosen > 0 ? chosen : TableSet.Current.Stage(stage).MapShow;
        if (land != ShownLand) Dress(land);
        Land.Active = true;
        foreach (var sprite in Land.AllBelow<SpriteRenderer>()) sprite.Picture.Alive?.ExpectInWorld();
    }

    protected override void OnDisable() => SetRotation(defaultRotation);

    /// <summary>Changes the pictures that each land has of its own. What all have alike, such as banners, stays.</summary>
    void Dress(int land)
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
