namespace Dizi;

/// <summary>The scenery of the battle field. Its flat pictures turn with the camera, and each chapter has a land of its own.</summary>
public sealed class LevelDecSpriteGroup : Component
{
    public Vector3 defaultRotation = new(45, 45, 0);

    /// <summary>From chapter 1 on. Only what is below a land's child "Decoration" turns; the ground lies still.</summary>
    public SceneObject[] Lands = [];

    Transform[] Upright => field ??=
        [.. Lands.SelectMany(land => land.Child("Decoration").AllBelow<SpriteRenderer>(inactive: true)).Select(picture => picture.Transform)];

    public void SetRotation(Vector3 rotation)
    {
        foreach (var picture in Upright) picture.Alive?.LocalEuler = rotation;
    }

    /// <summary>Later chapters than there are lands stay in the last.</summary>
    public void ShowLand(int chapter)
    {
        var shown = Lands[Math.Clamp(chapter, 1, Lands.Length) - 1];
        foreach (var land in Lands) land.Active = land == shown;
        foreach (var sprite in shown.AllBelow<SpriteRenderer>()) sprite.Picture.Alive?.ExpectInWorld();
    }

    protected override void OnDisable() => SetRotation(defaultRotation);
}
