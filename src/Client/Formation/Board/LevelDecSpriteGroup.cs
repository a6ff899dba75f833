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
        foreach (var (i, land) in Lands.Index()) land.Active = i + 1 == Math.Clamp(chapter, 1, Lands.Length);
    }

    protected override void OnDisable() => SetRotation(defaultRotation);
}
