namespace Skeln;

/// <summary>Hides the sides of a landscape while they are off-screen, so that their pictures needn't be prepared.</summary>
public sealed class WideScenery : Component
{
    /// <summary>Aspect ratio (width / height) up to which the sides are off-screen.</summary>
    const float NarrowAspect = .65f;

    public SceneObject Sides;

    protected override void OnEnable() => Fit();

    protected override void OnReshape() => Fit();

    void Fit()
    {
        bool isSeen = Screen.Width > NarrowAspect * Screen.Height;
        if (Sides.Active == isSeen) return;

        Sides.Active = isSeen;
        foreach (var sprite in Sides.AllBelow<SpriteRenderer>()) sprite.Picture.Alive?.PrepareForWorld();
    }
}
