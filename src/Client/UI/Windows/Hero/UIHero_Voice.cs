namespace UI;

/// <summary>Lets the figure of a hero speak, and move when it is touched.</summary>
public sealed class UIHero_Voice
{
    SceneObject? model;
    int heroID;

    public void SetHeroData(int heroID, SceneObject? figure, bool autoPlay)
    {
        this.heroID = heroID;
        model = figure;
        if (autoPlay) AudioManager.Instance.Alive?.PlayHeroVoice(heroID);
    }

    /// <summary>Lets the hero speak and move. The clip "touch" is the figure's own, or that of what it stands on.</summary>
    public void OnHeroTouch()
    {
        if (model == null) return;

        AudioManager.Instance.Alive?.PlayHeroVoice(heroID);
        if (model.FindAbove<Animation>() is { } motion && motion.Find("touch") != null) motion.Play("touch");
    }

    public void ClearData()
    {
        heroID = 0;
        model = null;
        AudioManager.Instance.Alive?.StopHeroVoice();
    }
}
