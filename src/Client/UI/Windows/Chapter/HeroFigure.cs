namespace UI;

/// <summary>Shows a hero's full figure in a window.</summary>
public static class HeroFigure
{
    /// <summary>Shows the hero's figure in place of any other. Returns null if there is none.</summary>
    /// <param name="placing">Figure, position and scale, as listed in the table's row. Without it, the figure stands in the centre at its
    /// original size.</param>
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

    /// <summary>Shows the badge with the hero's rarity.</summary>
    public static void ShowGrade(Image paper, Image sign, CR8Hero hero)
    {
        UIHelper.SetImage(paper, UIHelper.GetHeroGradeQualityBgKey(hero.HeroLetter), "Quality");
        UIHelper.SetImage(sign, UIHelper.GetHeroGradeQualityKey(hero.HeroLetter), "Quality");
    }
}
