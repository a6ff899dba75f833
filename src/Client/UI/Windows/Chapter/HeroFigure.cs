namespace UI;

/// <summary>Puts the whole figure of a hero into a window.</summary>
public static class HeroFigure
{
    /// <summary>Replaces whoever is on the stand; null if the hero has no figure.</summary>
    /// <param name="placing">Figure, place and scale, as the row has them in its lists. Without it the figure stands in the middle as
    /// it is.</param>
    public static SceneObject? Show(SceneObject stand, CR8Hero? hero, IReadOnlyList<string>? placing = null)
    {
        string name = $"Hero{hero?.Id}";
        if (stand.FindChild(name) is { } standing) return standing;

        foreach (var other in stand.Children.ToArray()) other.DestroyNow();
        if (hero == null) return null;

        string? template = (placing ?? hero.BustIcon).FirstOrDefault();
        if (HeroUtils.GetHeroSkeletalTemplate(template).Alive is not { } figure) return null;

        figure.Name = name;
        figure.SetParent(stand, keepPlace: false);
        figure.GetOrAdd<UIBaseSetOrder>().InitCanvas(stand.FindAbove<Canvas>());
        if (placing is [_, var place, var scale, ..])
        {
            figure.Transform.LocalPosition = HeroUtils.Parse(place);
            figure.Transform.LocalScale = HeroUtils.Parse(scale);
        }

        return figure;
    }

    /// <summary>Shows the badge that says how rare the hero is.</summary>
    public static void ShowGrade(Image paper, Image sign, CR8Hero hero)
    {
        UIHelper.SetImage(paper, UIHelper.GetHeroGradeQualityBgKey(hero.HeroLetter), "Quality");
        UIHelper.SetImage(sign, UIHelper.GetHeroGradeQualityKey(hero.HeroLetter), "Quality");
    }
}
