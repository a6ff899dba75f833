namespace UI;

/// <summary>One of the heroes of the chosen bond, as his preview shows him, under a lock until the player has met him.</summary>
sealed class BondHero(SceneObject root) : UIWidgetBase(root)
{
    [PopupField("HeroItemNew")] SceneObject card;
    [PopupField("NameBg/Text")] Text heroName;
    [PopupField("GradeBG/BG")] Image gradePaper;
    [PopupField("GradeBG/BG/Ico")] Image grade;
    [PopupField("ActiveEffect")] SceneObject glow;
    [PopupField("LockImg")] SceneObject cover;
    [PopupField("LockImg/Icon")] SceneObject closedLock;
    [PopupField("LockImg/Lock")] SceneObject openingLock;

    /// <param name="place">Beyond those of the bond it stays empty.</param>
    public void Show(CHerobondage bond, int place)
    {
        rootObj.Active = place < bond.Bondage.Count;
        if (!rootObj.Active) return;

        int id = bond.Bondage[place];
        var row = CH<CR8Hero>.I(id)!;
        UIHeroNewUtils.SetHeroItemData(card, HeroGameData.I.GenVirtualHeroData(id, 1));
        heroName.Value = LocalizationMgr.Get(row.Name);
        heroName.Color = Color.Parse(HeroData.GetHeroNameColorStr(row.HeroType));
        HeroFigure.ShowGrade(gradePaper, grade, row);
        glow.Active = false;
        ShowLock(isLocked: !CityDefenseGameData.I.HasMet(bond, id), isOpening: false);
        rootObj.OnClick(() => PopupManager.I.ShowPanel<HeroInfoPreview>(new HeroInfoPreviewData { heroCfgId = id }));
    }

    /// <summary>Opens the lock; <see cref="Uncover"/> then takes it away.</summary>
    public void Unlock()
    {
        ShowLock(isLocked: true, isOpening: true);
        openingLock.Get<Animator>("UI_suo_xulie_01").Play("open");
    }

    public void Uncover()
    {
        cover.Active = false;
        glow.Active = true;
    }

    void ShowLock(bool isLocked, bool isOpening)
    {
        cover.Active = isLocked;
        closedLock.Active = !isOpening;
        openingLock.Active = isOpening;
    }
}
