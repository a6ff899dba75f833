using Choice = Game.Data.HeroGameData.awakeData;

namespace UI;

/// <summary>A hero in the list of the star page.</summary>
public sealed class UIHeroMain_Page4_HeroItem : UIGridItem
{
    public SceneObject heroItemGa = null!, redIcon = null!;

    internal HeroData? heroObj;
    internal Choice itemAwakeData;

    internal void Show(Choice own, Choice choice, Action<UIHeroMain_Page4_HeroItem> onTapped)
    {
        itemAwakeData = own;
        heroObj = HeroGameData.I.GetHeroById(own.mainHid);
        UIHeroNewUtils.SetHeroItemData(heroItemGa.Child("HeroItemNew"), heroObj);
        heroItemGa.OnClick(() => onTapped(this));
        UpdateMarks(choice);
    }

    internal void UpdateMarks(Choice choice)
    {
        if (heroObj == null) return;

        int mark = StarMark.Of(heroObj, itemAwakeData, choice);
        redIcon.Active = choice.mainHid == 0 && itemAwakeData is { canselect: true, canawake: true };
        heroItemGa.Child("mark1").Active = mark == StarMark.Rising;
        heroItemGa.Child("mark2").Active = mark == StarMark.Fits;
        heroItemGa.Child("mark3").Active = mark == StarMark.Given;
        heroItemGa.Child("mark4").Active = mark is StarMark.Useless or StarMark.Top;
        heroItemGa.Get<Text>("mark4/Text").Value = choice.mainHid == 0 && heroObj.HasReachedTop
            ? LocalizationMgr.Get("Hero_Star_Max3")
            : "";
    }
}
