namespace UI;

/// <summary>A hero in a list to choose from.</summary>
public abstract class HeroChoiceItem : UIGridItem
{
    public SceneObject heroItemGa;

    HeroData? shownHero;

    internal long HeroId => shownHero?.HeroId ?? 0;

    internal void InitItem(HeroData hero, long chosenId, Action<long> onTapped)
    {
        shownHero = hero;
        UIHeroNewUtils.SetHeroItemData(heroItemGa.Child("HeroItemNew"), hero);
        heroItemGa.OnClick(() => onTapped(hero.HeroId));
        updateMarks(chosenId);
    }

    internal void updateMarks(long chosenId) => heroItemGa.Child("mark").Active = shownHero?.HeroId == chosenId;
}
