namespace UI;

/// <summary>The player's dragon on a stand in a window, as it looks at its age.</summary>
sealed class DragonFigure(SceneObject stand)
{
    const string Touched = "touch", Resting = "idle", Flying = "fly";

    string shownModel = "";

    Animation? Motions => stand.Children.FirstOrDefault().Alive?.Find<Animation>();

    /// <summary>Another age has another model.</summary>
    public void Refresh()
    {
        if (DragonData.I.mDragonInfo.ConfigData.ModelID is not [var path, var place, var scale, ..] || path == shownModel) return;

        foreach (var old in stand.Children.ToArray()) old.DestroyNow();
        shownModel = path;
        var model = ResourceMgr.LoadSceneObject(path);
        if (model == null) return;

        model.SetParent(stand, keepPlace: false);
        (model.Transform.LocalPosition, model.Transform.LocalScale) = (HeroUtils.Parse(place), HeroUtils.Parse(scale));
    }

    public void Greet()
    {
        if (Motions.Alive is not { } motions) return;

        motions.Play(Touched);
        NTimer.CountDown(motions.Find(Touched)?.Length ?? 0, () => motions.Alive?.Play(Resting));
    }

    /// <summary>It swells, shrinks and stands there in its new size.</summary>
    public void Grow()
    {
        var body = stand.Transform;
        Tween.KillAll(body);
        body.LocalScale = new(.8f);
        Tween.Chain(
            Tween.Pause(.3f),
            Tween.Scale(body, new(1.3f), .3f),
            Tween.Scale(body, new(1.2f), .2f),
            Tween.Scale(body, new(.8f), .2f),
            Tween.Scale(body, Vector3.One, .3f));
    }

    public void Rest() => Motions.Alive?.Play(Resting);

    public void Fly() => Motions.Alive?.Play(Flying);
}
