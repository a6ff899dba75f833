namespace UI;

/// <summary>The small card of a hero: frame, portrait, level with or without stars, and the kind of soldier that they lead.</summary>
public class HeroNewWidget(SceneObject? root) : BaseBtnWidget(root)
{
    [PopupField("Item", mandatory: false)] protected SceneObject? itemObj;
    [PopupField("Item/Quality", mandatory: false)] Image? qualityIcon;
    [PopupField("Item/Icon", mandatory: false)] Image? icon;
    [PopupField("Item/Attribute", mandatory: false)] Image? attributeImg;
    [PopupField("Item/Level/NoStar", mandatory: false)] SceneObject? noStarObj;
    [PopupField("Item/Level/HaveStar", mandatory: false)] SceneObject? hasStarObj;

    public virtual void SetQuality(int quality) => UIHelper.SetImage(qualityIcon, UIHelper.GetBagQuelity(quality), "Quality");

    public virtual void SetIcon(string iconDiaplayKey)
    {
        UIHelper.SetImage(icon, iconDiaplayKey, "NewItem");
        UIHelper.SetSpriteNormal(icon);
    }

    public virtual void SetLevel(string level, int star)
    {
        UIHelper.SetText(noStarObj, "Text", level);
        UIHelper.SetText(hasStarObj, "Text", level);
        SetStar(star);
    }

    public virtual void SetAttribule(int attribute) => UIHeroNewUtils.SetSoldierKind(attributeImg, attribute);

    public virtual void SetStar(int star)
    {
        noStarObj.Alive?.Active = star == 0;
        hasStarObj.Alive?.Active = star != 0;
        UIHelper.SetText(hasStarObj, "Star/Text", $"{star}");
    }

    public virtual void SetIconColor(Color color) => icon.Alive?.Color = color;

    public virtual void SetData(int quality, string iconDiaplayKey, string level, int attribute, int star)
    {
        SetQuality(quality);
        SetIcon(iconDiaplayKey);
        SetLevel(level, star);
        SetAttribule(attribute);
    }

    public virtual void SetData(int cfgId, int level, int star) => Show(cfgId, UIHeroNewUtils.LevelText(level), star);

    public virtual void SetData(HeroData? heroData)
    {
        if (heroData != null) SetData(heroData.ModelId, heroData.Level, heroData.Star);
    }

    public virtual void SetData(cspb.HeroData? heroData)
    {
        if (heroData != null) Show(heroData.cfgId, $"{heroData.level}", 0);
    }

    /// <summary>Shows the portrait in grey, and no level.</summary>
    public virtual void SetGreyData(HeroData? heroData)
    {
        if (heroData == null) return;

        SetData(heroData);
        noStarObj.Alive?.Active = false;
        hasStarObj.Alive?.Active = false;
        UIHelper.SetSpriteGrey(icon);
    }

    void Show(int cfgId, string level, int star)
    {
        var row = CH<CR8Hero>.I(cfgId);
        SetData(row?.HeroType ?? 1, row?.Icon1 ?? $"hero {cfgId}", level, row?.SoldiersType ?? 0, star);
    }
}
