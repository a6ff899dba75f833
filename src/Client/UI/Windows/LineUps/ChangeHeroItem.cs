namespace UI;

/// <summary>A slot in a line-up or a hero to choose. Shows a portrait, or a sign for an empty or locked slot.</summary>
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

    /// <summary>Shows the hero in a slot, or whether the slot is available.</summary>
    /// <param name="place">Index of the slot.</param>
    public void ShowSlot(HeroData? hero, int place)
    {
        SetData(hero);
        objTag.Active = hero == null;
        if (hero != null) return;

        bool isOpen = HeroSlots.IsOpen(place);
        bool isNext = !isOpen && HeroSlots.IsOpen(place - 1);
        objTag.Child("btnAdd").Active = isOpen;
        objTag.Child("btnCond").Active = isNext;
        objTag.Child("btnLock").Active = !isOpen && !isNext;
        if (isNext)
            objTag.Get<Text>("btnCond/labCond").Value = CUnlockConfig.GetUnlockStringByKey(HeroSlots.KeyOf(place));
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        objBtnInfo.OnClick(() => clickCallback?.Invoke(heroData));
        scrollViewPro.Alive?.FollowDragsOn(objBtnInfo);
    }
}
