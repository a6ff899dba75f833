namespace UI;

/// <summary>A hero who can become the leader of a line-up.</summary>
public sealed class UIHeroItem : UIGridItem
{
    public void RefreshItem(HeroData hero, Action<HeroData, SceneObject> choose)
    {
        UIHeroNewUtils.SetHeroItemData(SceneObject.Child("HeroItem"), hero);
        SceneObject.Get<Text>("Attack/Text").Value = $"{hero.Power}";
        SceneObject.Get<Text>("Name").Value = hero.Name;
        SceneObject.OnClick(() => choose(hero, SceneObject));
    }
}
