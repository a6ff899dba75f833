using Slot = Game.Data.HeroGameData.alterData.slotInfo;

namespace UI;

/// <summary>A slot in the altar: taken, free, cooling down, for sale or locked.</summary>
public sealed class UIHeroMain_Page1_HeroItem : UIGridItem
{
    const float EffectSeconds = 1.5f;
    const float UnlockSeconds = 1.2f;
    const float RefreshDelay = .1f;

    public SceneObject itemRoot, heroItem, lockStatusItem1, lockStatusItem2, emptyStatusItem;
    public SceneObject cdTimeStatusItem, maxLvStatus, marchStatus, lvUpEffect;

    Slot? slot;
    Tween? effect;

    /// <summary>Index of the slot.</summary>
    internal int Place { get; private set; }

    internal long HeroId => slot?.heroId ?? 0;

    long CooldownLeft => (slot?.cdEndTime ?? 0) - GameTime.Time / 1000;
    bool HasHero => slot is { heroId: > 0 };

    internal void initItem(int index, Slot? shown, Action<int> onClick)
    {
        Place = index;
        slot = shown;
        StopEffect();
        itemRoot.OnClick(() =>
        {
            if (marchStatus.IsActiveInScene)
                FloatTips.FloatKey("Altar_Marching_Defensive");
            else
                onClick(index);
        });
        Refresh();
    }

    public void Refresh()
    {
        bool isOpen = slot != null;
        bool rests = isOpen && !HasHero && CooldownLeft > 0;
        bool isNext = !isOpen && Place == HeroGameData.I.AlterData.slotList.Count;
        heroItem.Active = HasHero;
        lockStatusItem1.Active = isNext;
        lockStatusItem2.Active = !isOpen && !isNext;
        emptyStatusItem.Active = isOpen && !HasHero && !rests;
        cdTimeStatusItem.Active = rests;
        ShowLock(isOpening: false);

        var hero = HeroGameData.I.GetHeroById(slot?.heroId ?? 0);
        if (hero != null) UIHeroNewUtils.SetHeroItemData(heroItem, hero);
        marchStatus.Active = hero?.isOutCityMarch() == true;
        maxLvStatus.Active = hero is { MaxStarLv: < TableSet.TopStarRating }
            && hero.Level == CH<CR8HeroEvolution>.I(hero.MaxStarLv)?.Limited;
        ShowCooldown();
    }

    /// <summary>Updates the countdown. Called every second.</summary>
    public void UpdateTime()
    {
        if (!cdTimeStatusItem.Active) return;

        if (CooldownLeft > 0)
            ShowCooldown();
        else
            Refresh();
    }

    /// <summary>Restarts the icon's animation, so that all free slots pulse in sync.</summary>
    public void ResetAddIconAnim()
    {
        if (emptyStatusItem.IsActiveInScene) emptyStatusItem.Get<Animator>("AddIcon").Play("beat");
    }

    public void PlayLvUpEffect()
    {
        if (!HasHero) return;

        StopEffect();
        lvUpEffect.Active = true;
        effect = Tween.Pause(EffectSeconds).OnEnd(StopEffect);
    }

    public void PlaySlotUnlockAnim(Action onUnlocked, Action onEnd)
    {
        StopEffect();
        ShowLock(isOpening: true);
        lockStatusItem1.Get<Animator>("Lock/UI_suo_xulie_01").Play("open");
        effect = Tween.Chain(Tween.Pause(UnlockSeconds).OnEnd(onUnlocked), Tween.Pause(RefreshDelay).OnEnd(onEnd));
    }

    void ShowLock(bool isOpening)
    {
        lockStatusItem1.Child("BG").Active = !isOpening;
        lockStatusItem1.Child("Lock").Active = isOpening;
    }

    void ShowCooldown()
    {
        if (CooldownLeft > 0)
            cdTimeStatusItem.Get<Text>("Text").Value = UIStringUtils.SecondsToFormatTimeHHMMSS(CooldownLeft);
    }

    void StopEffect()
    {
        effect?.Kill();
        lvUpEffect.Alive?.Active = false;
    }
}
