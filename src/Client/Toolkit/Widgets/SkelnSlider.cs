namespace Skeln.UI;

/// <summary>A slider that reports when it is pressed, dragged, released and selected.</summary>
[Tag("slider")]
public class SkelnSlider : Slider
{
    public Action? onDrag, onPointDown, onPointUp, onSelect;

    /// <summary>True while the pointer is down on it.</summary>
    public bool isDrag { get; private set; }

    public override void OnPointerDown(PointerData data)
    {
        isDrag = true;
        base.OnPointerDown(data);
        onPointDown?.Invoke();
    }

    public override void OnPointerUp(PointerData data)
    {
        isDrag = false;
        base.OnPointerUp(data);
        onPointUp?.Invoke();
    }

    public override void OnDrag(PointerData data)
    {
        base.OnDrag(data);
        onDrag?.Invoke();
    }

    public override void OnSelect(PointerData? data)
    {
        base.OnSelect(data);
        onSelect?.Invoke();
    }

    // A hidden slider doesn't get the release event.
    protected override void OnDisable() => isDrag = false;
}

/// <summary>Shows an object while the slider is at or above a value. Connected to the slider by the template.</summary>
public sealed class SkelnSliderValueChange : Component
{
    public SceneObject? go;
    public float activeValue;

    public void OnSliderValueChange(float value) => go.Alive?.Active = value >= activeValue;
}
