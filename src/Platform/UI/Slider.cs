namespace Platform;

public class Slider : DragControl
{
    public float Value { get; set; }
    public float Min { get; set; }
    public float Max { get; set; }
    public bool Whole { get; set; }
    public Action<float>? Changed { get; set; }
}
