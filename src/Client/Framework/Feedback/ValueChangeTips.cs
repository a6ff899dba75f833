namespace UI;

/// <summary>Shows a value and its change, which counts up in 20 steps. Inactive while there is nothing to show.</summary>
public sealed class ValueChangeTips(SceneObject root) : UIWidgetBase(root)
{
    const int Steps = 20;
    const float StepTime = .015f;
    const float HoldTime = .2f;
    const float FadeTime = .15f;

    [PopupField("Root")] Animation anim;
    [PopupField("Root/PowerText")] Text labValue;
    [PopupField("Root/PowerText/AddText")] Text labOffsetValue;
    [PopupField("Root/UI_piaozishanguang/UI_piaozishanguang")] ParticleSystem fxEffect;

    Tween? sequence;

    /// <summary>
    /// Does nothing if the values are equal. <paramref name="func"/> is called at each step with both values and the progress.
    /// </summary>
    public void PlayUpText(long lastPower, long nowPower, Action<long, long, float>? func = null)
    {
        if (lastPower == nowPower) return;

        Stop();
        var group = rootObj.GetOrAdd<CanvasGroup>();
        group.Alpha = 1;
        rootObj.Active = true;
        labValue.Value = PublicFunc.FormatNumberThousands(nowPower);
        labOffsetValue.Value = "";
        anim.Play();
        fxEffect.Play();
        GameAudio.PlayAudioInQ5R8(AudioConst.SOUND_UI_BAR_UPGRADE2);

        var count = CountUp(lastPower, nowPower, func);
        sequence = Tween.Chain(Tween.Pause(FadeTime), count, Tween.Pause(HoldTime), Tween.Fade(group, 0, FadeTime)).OnEnd(Stop);
    }

    public void Stop()
    {
        sequence?.Kill();
        sequence = null;
        rootObj.Active = false;
    }

    Tween CountUp(long from, long to, Action<long, long, float>? onStep)
    {
        int shown = 0;
        return Tween.Run(rootObj, Steps * StepTime, ShowDueSteps).Ease(Ease.Linear);

        void ShowDueSteps(float progress)
        {
            int due = (int)(progress * Steps);
            while (shown < due)
            {
                shown++;
                double offset = (double)(to - from) * shown / Steps;
                ShowOffset((long)Math.Ceiling(offset), gain: to > from);
                onStep?.Invoke(from, to, (float)shown / Steps);
            }
        }
    }

    void ShowOffset(long offset, bool gain)
    {
        labOffsetValue.Value = (gain ? "+" : "-") + PublicFunc.FormatNumberThousands(Math.Abs(offset));
        labOffsetValue.Color = Color.Parse(gain ? "#98F629" : "#FF0000");
    }
}
