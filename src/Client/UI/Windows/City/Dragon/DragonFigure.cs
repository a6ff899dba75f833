namespace UI;

/// <summary>Figure of the player's dragon with its current looks.</summary>
sealed class DragonFigure(SceneObject stand)
{
    const string Touched = "touch";
    const string Resting = "idle";
    const string Flying = "fly";

    readonly Vector3 size = stand.Transform.LocalScale;

    string shownModel = "";

    Animation? ModelAnimation => stand.Children.FirstOrDefault().Alive?.Find<Animation>();

    /// <summary>Switches to the model for the dragon's current looks, if it has changed.</summary>
    public void Refresh()
    {
        if (DragonData.I.mDragonInfo.ConfigData.ModelID is not [var path, var place, var scale, ..] || path == shownModel)
            return;

        foreach (var old in stand.Children.ToArray()) old.DestroyNow();
        shownModel = path;
        var model = ResourceMgr.LoadSceneObject(path);
        if (model == null) return;

        model.SetParent(stand, keepPlace: false);
        model.Transform.LocalPosition = HeroUtils.Parse(place);
        model.Transform.LocalScale = HeroUtils.Parse(scale);
    }

    public void Greet()
    {
        if (ModelAnimation.Alive is not { } motions) return;

        motions.Play(Touched);
        NTimer.CountDown(motions.Find(Touched)?.Length ?? 0, () => motions.Alive?.Play(Resting));
    }

    /// <summary>Plays the growing animation: the dragon shrinks, swells, and returns to its normal size.</summary>
    public void Grow()
    {
        var body = stand.Transform;
        Tween.KillAll(body);
        body.LocalScale = .8f * size;
        Tween.Chain(Tween.Pause(.3f), To(1.3f, .3f), To(1.2f, .2f), To(.8f, .2f), To(1, .3f));

        Tween To(float share, float seconds) => Tween.Scale(body, share * size, seconds);
    }

    public void Rest() => ModelAnimation.Alive?.Play(Resting);

    public void Fly() => ModelAnimation.Alive?.Play(Flying);
}
