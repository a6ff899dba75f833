namespace UI;

/// <summary>Lets the figure of a hero speak, and move when it is touched.</summary>
public sealed class UIHero_Voice
{
    SceneObject? _model;
    int _heroID;

    public void SetHeroData(int heroID, SceneObject? figure, bool autoPlay)
    {
        (_heroID, _model) = (heroID, figure);
        if (autoPlay) AudioManager.Instance.Alive?.PlayHeroVoice(heroID);
    }

    /// <summary>The clip "touch" is the figure's own, or that of what it stands on.</summary>
    public void OnHeroTouch()
    {
        if (_model == null) return;

        AudioManager.Instance.Alive?.PlayHeroVoice(_heroID);
        if (_model.FindAbove<Animation>() is { } motion && motion.Find("touch") != null) motion.Play("touch");
    }

    public void ClearData()
    {
        (_heroID, _model) = (0, null);
        AudioManager.Instance.Alive?.StopHeroVoice();
    }
}
