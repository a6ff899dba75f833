namespace UI;

/// <summary>A label that changes its colour while the button above it is disabled.</summary>
public class StatefulText : SkelnText
{
    public enum TextState { Normal, Disabled }

    public Color normalColor
    {
        get;
        set
        {
            field = value;
            Follow(TextState.Normal);
        }
    } = Color.White;

    public Color disableColor
    {
        get;
        set
        {
            field = value;
            Follow(TextState.Disabled);
        }
    } = new(.5f, .5f, .5f);

    public TextState currentState
    {
        get;
        set
        {
            if (field == value) return;

            field = value;
            Follow(value);
        }
    }

    ButtonScale? Owner => SceneObject.Parent.Alive?.FindAbove<ButtonScale>();

    public virtual void OnAncestorButtonScaleInteractionChanged(bool isInteractive) =>
        currentState = isInteractive ? TextState.Normal : TextState.Disabled;

    protected override void OnEnable()
    {
        base.OnEnable();
        var owner = Owner;
        if (owner == null) return;

        owner.buttonInteractiveChanged += OnAncestorButtonScaleInteractionChanged;
        OnAncestorButtonScaleInteractionChanged(owner.interactable);
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        Owner.Alive?.buttonInteractiveChanged -= OnAncestorButtonScaleInteractionChanged;
    }

    /// <summary>If the label is in this state, applies its colour.</summary>
    void Follow(TextState state)
    {
        if (state == currentState) Color = state == TextState.Normal ? normalColor : disableColor;
    }
}
