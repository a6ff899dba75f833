namespace DeepUI;

/// <summary>The window of a main tab. It stands behind the main screen, in front of the city.</summary>
public abstract class SceneUI : SpecialSortingUI
{
    public sealed override int PlanDistance => FRONT_DISTANCE;

    /// <summary>How much of it shows at the left of its column on a wide screen.</summary>
    public virtual float LeftRim => 0;

    public void ToDistance(int distance) => canvas.Alive?.PlaneDistance = distance;
}
