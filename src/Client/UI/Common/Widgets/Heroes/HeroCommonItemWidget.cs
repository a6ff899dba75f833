namespace UI;

/// <summary>The large card of a hero, with grade, stars and level.</summary>
public class HeroCommonItemWidget(SceneObject? root) : BaseBtnWidget(root)
{
    [PopupField("Item/Quality", mandatory: false)] Image? frameBg;
    [PopupField("Item/Icon", mandatory: false)] Image? icon;
    [PopupField("Item/LevelBG/Icon", mandatory: false)] Image? abilityIcon;
    [PopupField("Item/LevelBG/Text", mandatory: false)] Text? levelTxt;
    [PopupField("Item/StarNode", mandatory: false)] SceneObject? starNode;

    public virtual void SetFrameBg(int quality)
    {
        UIHelper.SetQualityPaper(frameBg, quality);
        UIHelper.SetQualityPaper(GetComponent<Image>("Item/StarBg1"), quality);
        UIHelper.SetQualityPaper(GetComponent<Image>("Item/StarBg2"), quality);
    }

    public virtual void SetLetter(int quality) => UIHeroNewUtils.SetGrade(GetChild("Item/GradeBG/BG"), quality);

    public virtual void SetIcon(string iconDiaplayKey)
    {
        UIHelper.SetImage(icon.Alive?.SceneObject, icon, iconDiaplayKey, "NewItem", asyncMode: false);
        UIHelper.SetSpriteNormal(icon);
    }

    public virtual void SetLevelStr(string levelStr) => levelTxt.Alive?.Value = levelStr;

    public virtual void SetAbilityIcon(int attribute) => UIHeroNewUtils.SetSoldierKind(abilityIcon, attribute);

    public virtual void SetIconColor(Color color) => icon.Alive?.Color = color;

    /// <param name="lvTxtStr">Shown instead of the level.</param>
    public virtual void SetData(HeroData? heroData, string lvTxtStr = "")
    {
        if (heroData != null)
            Show(heroData.ModelId, lvTxtStr == "" ? UIHeroNewUtils.LevelText(heroData.Level) : lvTxtStr, heroData.StarLv);
    }

    /// <summary>Shows a hero with the level and stars that they have when they join.</summary>
    public void SetData(int heroCfgId)
    {
        var row = CH<CR8Hero>.I(heroCfgId);
        Show(heroCfgId, UIHeroNewUtils.LevelText(Math.Max(row?.Lvl ?? 0, 1)), row?.StarRating ?? 0);
    }

    void Show(int heroCfgId, string level, int stars)
    {
        var row = CH<CR8Hero>.I(heroCfgId);
        SetFrameBg(row?.HeroType ?? 0);
        SetLetter(row?.HeroLetter ?? 0);
        SetIcon(row?.Icon1 ?? $"hero {heroCfgId}");
        SetLevelStr(level);
        SetAbilityIcon(row?.SoldiersType ?? 0);
        if (starNode == null) return;

        starNode.Active = stars > 0;
        HeroUtils.SetHeroStarItem(starNode, stars);
    }
}
