namespace Skeln;

/// <summary>Colours a graphic while this object is the selected one.</summary>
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
