namespace UI;

/// <summary>The player's dragon on a stand in a window, as it looks at its age.</summary>
sealed class DragonFigure(SceneObject stand)
{
    const string Touched = "touch";
    const string Resting = "idle";
    const string Flying = "fly";

    readonly Vector3 size = stand.Transform.LocalScale;

    string shownModel = "";

    Animation? Motions => stand.Children.FirstOrDefault().Alive?.Find<Animation>();

    /// <summary>Shows the model of the dragon's age, if that is another one now.</summary>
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
        if (Motions.Alive is not { } motions) return;

        motions.Play(Touched);
        NTimer.CountDown(motions.Find(Touched)?.Length ?? 0, () => motions.Alive?.Play(Resting));
    }

    /// <summary>Plays how the dragon draws a breath, swells, shrinks, and stands there as before.</summary>
    public void Grow()
    {
        var body = stand.Transform;
        Tween.KillAll(body);
        body.LocalScale = .8f * size;
        Tween.Chain(Tween.Pause(.3f), To(1.3f, .3f), To(1.2f, .2f), To(.8f, .2f), To(1, .3f));

        Tween To(float share, float seconds) => Tween.Scale(body, share * size, seconds);
    }

    public void Rest() => Motions.Alive?.Play(Resting);

    public void Fly() => Motions.Alive?.Play(Flying);
}
