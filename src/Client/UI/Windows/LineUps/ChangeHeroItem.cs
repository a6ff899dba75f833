namespace UI;

/// <summary>A place of a line-up or a hero to choose: a face, or what stands there without one.</summary>
public sealed class ChangeHeroItem : UIGridItem
{
    public SceneObject objHero, objTag, objBtnInfo;
    public ScrollViewPro? scrollViewPro;
    public Action<HeroData?>? clickCallback;

    public HeroData? heroData { get; private set; }

    public void SetData(HeroData? hero)
    {
        heroData = hero;
        objHero.Active = hero != null;
        if (hero != null) UIHeroNewUtils.SetHeroItemData(objHero, hero);
    }

    /// <summary>Shows the hero at that place, or whether there could be one.</summary>
    /// <param name="place">Counted from 0.</param>
    public void ShowPlace(HeroData? hero, int place)
    {
        SetData(hero);
        objTag.Active = hero == null;
        if (hero != null) return;

        bool isOpen = HeroPlaces.IsOpen(place);
        bool isNext = !isOpen && HeroPlaces.IsOpen(place - 1);
        objTag.Child("btnAdd").Active = isOpen;
        objTag.Child("btnCond").Active = isNext;
        objTag.Child("btnLock").Active = !isOpen && !isNext;
        if (isNext)
            objTag.Get<Text>("btnCond/labCond").Value = CUnlockConfig.GetUnlockStringByKey(HeroPlaces.KeyOf(place));
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        objBtnInfo.OnClick(() => clickCallback?.Invoke(heroData));
        scrollViewPro.Alive?.FollowDragsOn(objBtnInfo);
    }
}
