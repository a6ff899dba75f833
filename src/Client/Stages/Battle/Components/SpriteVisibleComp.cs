namespace Dizi.Game.Comp;

/// <summary>
/// Shows or hides the whole unit or only its figure, since the last effect of a fallen unit is still shown without the figure.
/// </summary>
public sealed class SpriteVisibleComp : UnitComp
{
    SpriteRenderer? renderer, shadow;
    SceneObject? otherRenderRoot;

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
            renderer.Alive?.Enabled = value;
            shadow.Alive?.Enabled = value;
            foreach (var other in otherRenderRoot.Alive?.AllBelow<Renderer>(inactive: true) ?? [])
                other.Enabled = value;
        }
    }

    /// <param name="otherRoot">Contains everything else that belongs to the figure.</param>
    public void Init(SpriteRenderer? figureRenderer, SpriteRenderer? shadowRenderer, SceneObject? otherRoot)
    {
        renderer = figureRenderer;
        shadow = shadowRenderer;
        otherRenderRoot = otherRoot;
        VisibleSpriteRender = true;
    }

    public override void Dispose()
    {
        Visible = false;
        VisibleSpriteRender = false;
    }
}
