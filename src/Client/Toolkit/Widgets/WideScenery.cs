namespace Skeln;

/// <summary>Keeps what only a wide screen shows of a land out of an upright one, and its pictures out of the memory.</summary>
public sealed class WideScenery : Component
{
    /// <summary>Width to height. A narrower screen ends before the sides.</summary>
    const float Shape = .65f;

    public SceneObject Sides;

    protected override void OnEnable() => Fit();

    protected override void OnReshape() => Fit();

    void Fit()
    {
        bool isSeen = Screen.Width > Shape * Screen.Height;
        if (Sides.Active == isSeen) return;

        Sides.Active = isSeen;
        foreach (var sprite in Sides.AllBelow<SpriteRenderer>()) sprite.Picture.Alive?.ExpectInWorld();
    }
}
