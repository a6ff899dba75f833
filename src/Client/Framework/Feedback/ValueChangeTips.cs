namespace UI;

/// <summary>A value with its change, which counts up in twenty steps. It is inactive while it has nothing to say.</summary>
public sealed class ValueChangeTips(SceneObject root) : UIWidgetBase(root)
{
    const int Steps = 20;
    const float StepTime = .015f, HoldTime = .2f;

    [PopupField("Root")] Animation anim;
    [PopupField("Root/PowerText")] Text labOldValue;
    [PopupField("Root/PowerText/AddText")] Text labOffsetValue;
    [PopupField("Root/UI_piaozishanguang/UI_piaozishanguang")] ParticleSystem fxEffect;

    Tween? sequence;

    /// <summary><paramref name="func"/> hears both values and the progress at each step. Equal values show nothing.</summary>
    public void PlayUpText(long lastPower, long nowPower, Action<long, long, float>? func = null)
    {
        if (lastPower == nowPower) return;

        Stop();
        var group = rootObj.GetOrAdd<CanvasGroup>();
        group.Alpha = 1;
        rootObj.Active = true;
        labOldValue.Value = PublicFunc.FormatNumberThousands(nowPower);
        labOffsetValue.Value = "";
        anim.Play();
        fxEffect.Play();
        GameAudio.PlayAudioInQ5R8(AudioConst.SOUND_UI_BAR_UPGRADE2);

        int shown = 0;
        var count = Tween.Run(rootObj, Steps * StepTime, progress =>
        {
            int due = (int)(progress * Steps);
            while (shown < due)
            {
                shown++;
                double offset = (double)(nowPower - lastPower) * shown / Steps;
                ShowOffset((long)Math.Ceiling(offset), gain: nowPower > lastPower);
                func?.Invoke(lastPower, nowPower, (float)shown / Steps);
            }
        });
        sequence = Tween.Chain(Tween.Pause(.15f), count.Ease(Ease.Linear), Tween.Pause(HoldTime), Tween.Fade(group, 0, .15f)).OnEnd(Stop);
    }

    public void Stop()
    {
        sequence?.Kill();
        sequence = null;
        rootObj.Active = false;
    }

    void ShowOffset(long offset, bool gain)
    {
        labOffsetValue.Value = (gain ? "+" : "-") + PublicFunc.FormatNumberThousands(Math.Abs(offset));
        labOffsetValue.Color = Color.Parse(gain ? "#98F629" : "#FF0000");
    }
}
