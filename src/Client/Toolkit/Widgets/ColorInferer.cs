namespace Skeln;

/// <summary>Gives a graphic one colour when this object is selected, and another when it is deselected.</summary>
public sealed class ColorInferer : Component
{
    public Graphic target;
    public Color onSelectColor = Color.White, deSelectColor = Color.White;

    protected override void OnStart()
    {
        var listener = SceneObject.Get<EventTriggerListener>();
        listener.onSelect += (_, _) => target.Color = onSelectColor;
        listener.onDeselect += (_, _) => target.Color = deSelectColor;
    }
}
