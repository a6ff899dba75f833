using RedPointManager = GameEngine.RedPointManager;

namespace DeepUI;

/// <summary>A UIBase window with a fixed sorting order and distance: the main screen and the windows of its tabs.</summary>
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
