using Choice = Game.Data.HeroGameData.awakeData;

namespace UI;

/// <summary>A hero in the list of the star page.</summary>
public sealed class UIHeroMain_Page4_HeroItem : UIGridItem
{
    public SceneObject heroItemGa, redIcon;

    internal HeroData? heroObj;

    internal void Show(HeroStarPage page, Choice own)
    {
        heroObj = HeroGameData.I.GetHeroById(own.mainHid);
        UIHeroNewUtils.SetHeroItemData(heroItemGa.Child("HeroItemNew"), heroObj);
        heroItemGa.OnClick(() =>
        {
            if (heroObj != null) page.Tap(heroObj, heroItemGa);
        });
        UpdateMarks(page);
    }

    internal void UpdateMarks(HeroStarPage page)
    {
        if (heroObj != null) page.Mark(heroObj, heroItemGa, redIcon);
    }
}
