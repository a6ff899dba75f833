using Game.Utils;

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

    public void Rest() => Motions.Alive?.Play(Resting);

    public void Fly() => Motions.Alive?.Play(Flying);
}
