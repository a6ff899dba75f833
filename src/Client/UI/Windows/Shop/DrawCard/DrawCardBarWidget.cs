namespace UI;

/// <summary>A bar whose number counts up in at most seven steps.</summary>
public class DrawCardBarWidget(SceneObject root) : UIWidgetBase(root)
{
    const int MaxSteps = 7;
    const float StepSeconds = .1f;

    [PopupField("Bar")] protected Slider bar;
    [PopupField("Bar/Text")] protected Text desc;
    [PopupField("Icon")] Image icon;
    [PopupField("Arrows")] SceneObject arrows;
    [PopupField("")] Animation anim;

    Tween? nextStep;

    /// <summary>Counts a currency up by <paramref name="gain"/>.</summary>
    public void SetAnimCost(long nowCount, RewardLook currency, long gain)
    {
        icon.SceneObject.Active = true;
        currency.ShowIcon(icon);
        bar.Value = 0;
        CountUp(nowCount, gain, count => desc.Value = UIStringUtils.ExchangeValue(count, 3));
    }

    public void SetArrowsVisible(bool visible) => arrows.Active = visible;

    /// <summary>Stops the animation and hides the bar.</summary>
    public override void Clear()
    {
        nextStep?.Kill();
        SetArrowsVisible(false);
        icon.SceneObject.Active = false;
        rootObj.Active = false;
    }

    protected void CountUp(long from, long gain, Action<long> show)
    {
        long steps = Math.Min(gain, MaxSteps);
        rootObj.Active = true;
        Step(0);

        void Step(int step)
        {
            show(step == steps ? from + gain : from + gain * step / steps);
            SetArrowsVisible(step < steps);
            if (step > 0) anim.Play("jinducao_up");
            if (step < steps) nextStep = rootObj.After(StepSeconds, () => Step(step + 1));
        }
    }
}

/// <summary>
/// Bar that can also compare the number of a soldier skill's items with the requirement for its next level. There are no such skills.
/// </summary>
public sealed class DrawCardAnimBarWidget(SceneObject root) : DrawCardBarWidget(root)
{
    [PopupField("Bar/fill")] Image fill;
    [PopupField("Upgrade")] SceneObject upgradeText;
    [PopupField("Unlock")] SceneObject unlockText;

    /// <summary>Fills the bar by <paramref name="gain"/>. Once it is full, offers the upgrade, unless the skill is new.</summary>
    public void SetAnim(long cur, int max, long gain) => CountUp(cur, gain, count =>
    {
        bool isFull = max > 0 && count >= max;
        bar.Value = max > 0 ? (float)count / max : 0;
        desc.Value = $"{count}/{max}";
        SetImageType(isFull);
        SetUpgradeActvie(isFull && !unlockText.Active);
    });

    public void SetImageType(bool isFull) => Theme.Recolor(fill, isFull ? "gold" : "moss");

    public void SetUpgradeActvie(bool active) => upgradeText.Active = active;

    public void SetUnlockActvie(bool active) => unlockText.Active = active;

    public override void Clear()
    {
        base.Clear();
        SetUpgradeActvie(false);
        SetUnlockActvie(false);
    }
}
