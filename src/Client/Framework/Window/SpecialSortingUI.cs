using RedPointManager = GameEngine.RedPointManager;

namespace DeepUI;

/// <summary>
/// A UIBase window with its own sorting order and distance, such as the main screen, the windows of its tabs, and overlays on the map.
/// </summary>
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
