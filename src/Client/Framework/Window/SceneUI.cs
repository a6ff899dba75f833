namespace DeepUI;

/// <summary>A window behind the main screen, such as that of a main tab.</summary>
public abstract class SceneUI : SpecialSortingUI
{
    public sealed override int PlanDistance => FRONT_DISTANCE;

    /// <summary>Width of the part that sticks out to the left of the window's column on a wide screen.</summary>
    public virtual float LeftMargin => 0;

    public void ToDistance(int distance) => canvas.Alive?.PlaneDistance = distance;
}
