namespace Skeln;

/// <summary>Hides the parts of a landscape that only a wide screen shows, so that an upright screen doesn't load their pictures.</summary>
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
