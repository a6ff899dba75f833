namespace UI;

/// <summary>A hero who can be chosen.</summary>
public abstract class HeroChoiceItem : UIGridItem
{
    public SceneObject heroItemGa;

    HeroData? heroObj;

    internal long HeroId => heroObj?.HeroId ?? 0;

    internal void InitItem(HeroData hero, long chosenId, Action<long> onTapped)
    {
        heroObj = hero;
        UIHeroNewUtils.SetHeroItemData(heroItemGa.Child("HeroItemNew"), hero);
        heroItemGa.OnClick(() => onTapped(hero.HeroId));
        updateMarks(chosenId);
    }

    internal void updateMarks(long chosenId) => heroItemGa.Child("mark").Active = heroObj?.HeroId == chosenId;
}
