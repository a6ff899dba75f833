namespace UI;

/// <summary>Notifies its listeners when the button above it is enabled or disabled, but not of the initial state.</summary>
public sealed class ButtonInteractiveListener : Component
{
    public Action<bool>? ButtonInteractionChanged;

    public ButtonScale? FindFirstAncestorButtonScale() => SceneObject.Parent.Alive?.FindAbove<ButtonScale>();

    public void OnAncestorButtonScaleInteractionChanged(bool isInteractive) => ButtonInteractionChanged?.Invoke(isInteractive);

    protected override void OnEnable() =>
        FindFirstAncestorButtonScale().Alive?.buttonInteractiveChanged += OnAncestorButtonScaleInteractionChanged;

    protected override void OnDisable() =>
        FindFirstAncestorButtonScale().Alive?.buttonInteractiveChanged -= OnAncestorButtonScaleInteractionChanged;
}
