namespace UI;

/// <summary>Wired to a toggle, it hides its object while the toggle is on.</summary>
public sealed class ToggleActive : Component
{
    public void SetToggleActive(bool active) => SceneObject.Active = !active;
}
