namespace UI;

/// <summary>Heroes that can be shown on the profile. Clicking one that the player doesn't own shows the hero's details.</summary>
sealed class ProfileFigures(SceneObject root) : WindowPart<UIChangeAvatarAndFlag>(root)
{
    const int FiguresPerRow = 3;

    [PopupField("")] SkelnLoopListView list;

    /// <summary>Null until the player makes a choice.</summary>
    HeroData? chosen;

    public void Choose(HeroData hero)
    {
        if (hero.HeroId == 0)
        {
            Window.Hide();
            PopupManager.I.ShowPanel<HeroInfoPreview>(new HeroInfoPreviewData { heroCfgId = hero.ModelId });
            return;
        }

        chosen = hero;
        HighlightSelected(rootObj);
    }

    /// <inheritdoc cref="ProfileChoices{T}.Send"/>
    public bool Send()
    {
        if (chosen == null || chosen.ModelId == LPlayer.I.PlayerInfoHeroModelId) return false;

        LPlayer.I.ChangeHeroSkeletal(chosen.ModelId);
        return true;
    }

    protected override void OnLoad()
    {
        List<HeroData> heroes =
            [.. HeroGameData.I.GetPlayerInfoHeroData().Where(hero => hero.HeroCfg != null).DistinctBy(hero => hero.HeroCfg!.Icon1)];
        List<int[]> rows = [.. Enumerable.Range(0, heroes.Count).Chunk(FiguresPerRow)];
        list.SetRows(rows.Count, (row, index) =>
        {
            row.Name = $"Items_{index}";
            row.GetOrAdd<UIListViewItemFigureRow>().SetHeroData(Window, heroes, [.. rows[index]]);
            HighlightSelected(row);
        });
    }

    void HighlightSelected(SceneObject figures)
    {
        foreach (var figure in figures.AllBelow<UIListViewItemFigure>())
            figure.SetHighlight(chosen != null && figure.HeroData == chosen);
    }
}
