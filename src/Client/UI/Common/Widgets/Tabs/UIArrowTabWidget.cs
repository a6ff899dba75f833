namespace UI;

public enum ArrowTabStatusEnum { First, Middle, End, None }

/// <summary>Pages through three positions with a left and a right arrow.</summary>
public class UIArrowTabWidget(SceneObject? root) : UIWidgetBase(root)
{
    BaseBtnWidget? left, right;
    ArrowTabStatusEnum curStatus;
    IReadOnlyList<bool> forceRefreshList = [];
    Action<ArrowTabStatusEnum, bool>? curClickCallBack;

    /// <param name="clickCallBack">Called with the position, and whether its page must be refilled.</param>
    /// <param name="forceRefreshList">Whether the page of each position must be refilled. Missing entries mean yes.</param>
    public void SetData(
        ArrowTabStatusEnum status, Action<ArrowTabStatusEnum, bool>? clickCallBack, bool invokeNow = true,
        IReadOnlyList<bool>? forceRefreshList = null)
    {
        curStatus = status;
        curClickCallBack = clickCallBack;
        this.forceRefreshList = forceRefreshList ?? [];
        if (invokeNow) clickCallBack?.Invoke(status, true);
        SetTabShow(status);
    }

    public void SetTabShow(ArrowTabStatusEnum status)
    {
        curStatus = status;
        if (status == ArrowTabStatusEnum.None) return;

        left?.SetRootVisible(status != ArrowTabStatusEnum.First);
        right?.SetRootVisible(status != ArrowTabStatusEnum.End);
    }

    public override void Clear()
    {
        left?.Clear();
        right?.Clear();
        curStatus = ArrowTabStatusEnum.First;
    }

    protected override void OnInit()
    {
        left = Arrow("LeftBtn", -1);
        right = Arrow("RightBtn", 1);
    }

    BaseBtnWidget Arrow(string path, int step)
    {
        var arrow = new BaseBtnWidget(GetChild(path));
        arrow.SetRootVisible(false);
        arrow.SetBtnClickCallBack(() => Turn(step));
        return arrow;
    }

    void Turn(int step)
    {
        int position = Math.Clamp((int)curStatus + step, 0, (int)ArrowTabStatusEnum.End);
        SetTabShow((ArrowTabStatusEnum)position);

        bool mustRefresh = position >= forceRefreshList.Count || forceRefreshList[position];
        curClickCallBack?.Invoke(curStatus, mustRefresh);
    }
}
