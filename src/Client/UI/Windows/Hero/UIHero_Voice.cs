namespace UI;

/// <summary>Plays a hero's voice, and animates their figure when it is clicked.</summary>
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

    /// <summary>Plays the hero's voice and the animation "touch", which belongs to the figure or to a node above it.</summary>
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
