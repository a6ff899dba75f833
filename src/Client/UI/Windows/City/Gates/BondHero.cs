namespace UI;

/// <summary>A hero of the selected bond. The hero is locked until the player has met them.</summary>
sealed class BondHero(SceneObject root) : UIWidgetBase(root)
{
    [PopupField("HeroItemNew")] SceneObject card;
    [PopupField("NameBg/Text")] Text heroName;
    [PopupField("GradeBG/BG")] Image gradeBackground;
    [PopupField("GradeBG/BG/Ico")] Image grade;
    [PopupField("ActiveEffect")] SceneObject glow;
    [PopupField("LockImg")] SceneObject cover;
    [PopupField("LockImg/Icon")] SceneObject closedLock;
    [PopupField("LockImg/Lock")] SceneObject openingLock;

    /// <param name="place">Index in the bond. If it is beyond the last hero, nothing is shown.</param>
    public void Show(CHerobondage bond, int place)
    {
        rootObj.Active = place < bond.Bondage.Count;
        if (!rootObj.Active) return;

        int id = bond.Bondage[place];
        var row = CH<CR8Hero>.I(id)!;
        UIHeroNewUtils.SetHeroItemData(card, HeroGameData.I.GenVirtualHeroData(id, 1));
        heroName.Value = LocalizationMgr.Get(row.Name);
        heroName.Color = Color.Parse(HeroData.GetHeroNameColorStr(row.HeroType));
        HeroFigure.ShowGrade(gradeBackground, grade, row);
        glow.Active = false;
        ShowLock(isLocked: !CityDefenseGameData.I.HasJoined(bond, id), isOpening: false);
        rootObj.OnClick(() => PopupManager.I.ShowPanel<HeroInfoPreview>(new HeroInfoPreviewData { heroCfgId = id }));
    }

    /// <summary>Plays the lock's opening animation; <see cref="RemoveLock"/> then removes the lock.</summary>
    public void Unlock()
    {
        ShowLock(isLocked: true, isOpening: true);
        openingLock.Get<Animator>("UI_suo_xulie_01").Play("open");
    }

    public void RemoveLock()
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
