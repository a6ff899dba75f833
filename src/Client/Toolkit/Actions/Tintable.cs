namespace Skeln;

/// <summary>What fades and colour actions write to: a sprite's colour, a group's alpha or a graphic's tint, never its own colour.</summary>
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

    /// <summary>The sprite, else the group where groups count, else the graphic. Warns when there is none.</summary>
    public static Tintable Of(SceneObject go, bool groups)
    {
        Component? found = go.Find<SpriteRenderer>();
        if (found == null && groups) found = go.Find<CanvasGroup>();
        if (found == null) found = go.Find<Graphic>();
        if (found == null)
            Log.Warning($"MoveTo Action Need Text ,Image,RawImage {(groups ? "CanvasGroup " : "")}component.");
        return new(found);
    }

    /// <summary>The object with all below it, through a group that is added when missing and stays.</summary>
    public static Tintable AllOf(SceneObject go) => new(go.GetOrAdd<CanvasGroup>());

    public void SetAlpha(float alpha) => Color = Color with { A = alpha };
}
