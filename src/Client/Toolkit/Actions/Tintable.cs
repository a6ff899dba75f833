namespace Skeln;

/// <summary>
/// What fade and colour actions change: the colour of a sprite, the alpha of a group or the tint (not the colour) of a graphic.
/// </summary>
public readonly struct Tintable(Component? component)
{
    public Color Color
    {
        get => component.Alive switch
        {
            SpriteRenderer sprite => sprite.Color,
            Graphic graphic => graphic.Tint,
            CanvasGroup group => Color.White with { A = group.Alpha },
            _ => Color.White,
        };
        set
        {
            switch (component.Alive)
            {
                case SpriteRenderer sprite: sprite.Color = value; break;
                case Graphic graphic: graphic.Tint = value; break;
                case CanvasGroup group: group.Alpha = value.A; break;
            }
        }
    }

    /// <summary>
    /// Finds the sprite, then the group if <paramref name="groups"/> is set, then the graphic. Logs a warning if there is none.
    /// </summary>
    public static Tintable Of(SceneObject go, bool groups)
    {
        Component? found = go.Find<SpriteRenderer>();
        if (found == null && groups) found = go.Find<CanvasGroup>();
        if (found == null) found = go.Find<Graphic>();
        if (found == null)
            Log.Warning($"MoveTo Action Need Text ,Image,RawImage {(groups ? "CanvasGroup " : "")}component.");
        return new(found);
    }

    /// <summary>Changes the object with everything below it, through a group. If there is none, it is added and stays.</summary>
    public static Tintable AllOf(SceneObject go) => new(go.GetOrAdd<CanvasGroup>());

    public void SetAlpha(float alpha) => Color = Color with { A = alpha };
}
