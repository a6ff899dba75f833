namespace UI;

/// <summary>Ready-made actions, not yet started.</summary>
public static class UIActionCreator
{
    const float ToastHeight = 300, ToastExitHeight = 450, DefaultToastSeconds = 3;

    /// <summary>A toast's whole life: it appears, rises, holds, rises on and fades.</summary>
    public static Sequence FloatTipsAction(Vector2 start)
    {
        float hold = CTypeName.GetCfg("const_config", "10134015")?.Get("tip_remain_time") as float? ?? DefaultToastSeconds;
        return new(
            new FadeIn(.01f), RiseTo(start, ToastHeight, .2f), new DelayAction(hold), RiseTo(start, ToastExitHeight, .4f), new FadeOut(.2f));
    }

    /// <summary>A toast that the next one pushes away.</summary>
    public static Sequence HideFloatTipsAction(Vector2 start) => new(RiseTo(start, ToastExitHeight, .4f), new FadeOut(.2f));

    static MoveTo RiseTo(Vector2 start, float height, float seconds) => new(start + new Vector2(0, height), seconds);
}
