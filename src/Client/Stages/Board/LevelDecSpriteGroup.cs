namespace Dizi;

/// <summary>The scenery of the battle field. Its flat pictures turn with the camera, and each chapter has a land of its own.</summary>
public sealed class LevelDecSpriteGroup : Component
{
    public Vector3 defaultRotation = new(45, 45, 0);

    /// <summary>From chapter 1 on. Only what is below a land's child "Decoration" turns; the ground lies still.</summary>
    public SceneObject[] Lands = [];

    /// <summary>No chapter lies here, but the player can choose these too.</summary>
    public SceneObject[] OtherLands = [];

    internal IEnumerable<SceneObject> AllLands => Lands.Concat(OtherLands);

    Transform[] Upright => field ??=
        [.. AllLands.SelectMany(land => land.Child("Decoration").AllBelow<SpriteRenderer>(inactive: true))
            .Select(picture => picture.Transform)];

    public void SetRotation(Vector3 rotation)
    {
        foreach (var picture in Upright) picture.Alive?.LocalEuler = rotation;
    }

    /// <summary>
    /// Shows the land that the player has chosen, or else the chapter's own. Later chapters than there are lands stay in the last.
    /// </summary>
    public void ShowLand(int stage)
    {
        int chosen = ShopSkinMgr.I.GetSelectSkinData(ShopSkinEnum.internalSkin)?.cfg?.Group ?? 0;
        int chapter = TableSet.Current.Stage(stage).MapShow;
        var shown = chosen > 0 ? AllLands.ElementAt(chosen - 1) : Lands[Math.Clamp(chapter, 1, Lands.Length) - 1];
        foreach (var land in AllLands) land.Active = land == shown;
        foreach (var sprite in shown.AllBelow<SpriteRenderer>()) sprite.Picture.Alive?.ExpectInWorld();
    }

    protected override void OnDisable() => SetRotation(defaultRotation);
}
