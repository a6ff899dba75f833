using RedPointManager = GameEngine.RedPointManager;

namespace DeepUI;

/// <summary>An older window at a fixed order and distance: the main screen and the windows of its tabs.</summary>
public abstract class SpecialSortingUI : UIBase
{
    public const int FRONT_DISTANCE = 200, BACK_DISTANCE = 250;

    protected int mSortingOrder;

    public virtual int PlanDistance => 150;

    protected override void InitShowOrder()
    {
        canvas.Alive?.PlaneDistance = PlanDistance;
        Sort(SortingLayer, mSortingOrder);
    }

    private protected override void BeginShow()
    {
        base.BeginShow();
        if (RedPointManager.exists()) RedPointManager.getSingletonPtr().touch(GetType().Name);
    }
}

/// <summary>The window of a main tab. It stands behind the main screen, in front of the city.</summary>
public abstract class SceneUI : SpecialSortingUI
{
    public sealed override int PlanDistance => FRONT_DISTANCE;

    /// <summary>How much of it shows at the left of its column on a wide screen.</summary>
    public virtual float LeftRim => 0;

    public void ToDistance(int distance) => canvas.Alive?.PlaneDistance = distance;
}
