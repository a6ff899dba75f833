namespace UI;

/// <summary>Lets the figure of a hero speak, and move when it is touched.</summary>
public sealed class UIHero_Voice
{
    SceneObject? _model;
    int _heroID;
    Tween? backToIdle;

    public void SetHeroData(int heroID, SceneObject? figure, bool autoPlay)
    {
        (_heroID, _model) = (heroID, figure);
        if (autoPlay) AudioManager.Instance.Alive?.PlayHeroVoice(heroID);
    }

    /// <summary>The clips "touch" and "idle" are the figure's own, or those of what it stands on.</summary>
    public void OnHeroTouch()
    {
        if (_model == null) return;

        AudioManager.Instance.Alive?.PlayHeroVoice(_heroID);
        if (_model.FindAbove<Animation>() is not { } motion || motion.Find("touch") is not { } touch) return;

        motion.Play("touch");
        backToIdle?.Kill();
        backToIdle = Tween.Pause(touch.Length).OnEnd(() => motion.Alive?.Play("idle"));
    }

    public void ClearData()
    {
        (_heroID, _model) = (0, null);
        backToIdle?.Kill();
        AudioManager.Instance.Alive?.StopHeroVoice();
    }
}
