namespace Dizi.Game.Comp;

/// <summary>Switches the whole unit, or only its figure: a fallen unit stays on the field for its last effect.</summary>
public sealed class SpriteVisibleComp : UnitComp
{
    SpriteRenderer? figure, shadow;
    SceneObject? other;

    public bool Visible
    {
        get;
        set
        {
            field = value;
            owner.sceneObject.Alive?.Active = value;
        }
    }

    public bool VisibleSpriteRender
    {
        get;
        set
        {
            field = value;
            figure.Alive?.Enabled = value;
            shadow.Alive?.Enabled = value;
            foreach (var renderer in other.Alive?.AllBelow<Renderer>(inactive: true) ?? []) renderer.Enabled = value;
        }
    }

    /// <param name="otherRoot">Holds whatever else belongs to the figure.</param>
    public void Init(SpriteRenderer? figureRenderer, SpriteRenderer? shadowRenderer, SceneObject? otherRoot)
    {
        (figure, shadow, other) = (figureRenderer, shadowRenderer, otherRoot);
        VisibleSpriteRender = true;
    }

    public override void Dispose() => (Visible, VisibleSpriteRender) = (false, false);
}
