namespace UI;

/// <summary>The remaining time of the city's shield, as a ring and as text.</summary>
public sealed class MainProtectWidget(SceneObject? root) : UIWidgetBase(root)
{
    const int commonIcon = 17000008, greyIcon = 17000009;
    const string IconFolder = "MainView";

    [PopupField("Icon")] Image iconImg;
    [PopupField("Outline", mandatory: false)] Image? energyImg;
    [PopupField("Outline/Label/TimeText")] Text timeText;
    [PopupField("Attacked")] SceneObject attackObj;
    [PopupField("Text")] SceneObject protectTxt;

    NTimer.Timer? timer;

    /// <param name="endTime">Server time in milliseconds.</param>
    /// <param name="fullCount">Total duration of the shield in milliseconds.</param>
    public void SetData(long endTime, long fullCount)
    {
        NTimer.TickNoPool(ref timer, NTimer.INF, 1, () => TimerCallBack(endTime, fullCount));
        TimerCallBack(endTime, fullCount);
    }

    /// <summary>If false, the mark for an attack is shown instead of the icon. The game always shows the icon.</summary>
    public void SetImgVisible(bool visible)
    {
        iconImg.SceneObject.Active = visible;
        attackObj.Active = !visible;
    }

    public void SetShow(float energy, int displayerKey, string folder)
    {
        energyImg.Alive?.Fill = energy;
        if (displayerKey != -1) UIHelper.SetImage(iconImg, displayerKey, folder);
    }

    public override void Clear() => NTimer.SafeDestroy(ref timer);

    protected override void OnInit() => SetImgVisible(true);

    void TimerCallBack(long endTime, long fullCount)
    {
        long left = Math.Max(endTime - GameTime.Time, 0);
        if (left > 0)
        {
            SetShow((float)left / fullCount, commonIcon, IconFolder);
        }
        else
        {
            Clear();
            SetShow(0, greyIcon, IconFolder);
        }

        timeText.Value = SCommon.Seconds2DHMFull((int)(left / 1000));
        timeText.SceneObject.Active = left >= 1000;
        protectTxt.Active = left < 1000;
    }
}
