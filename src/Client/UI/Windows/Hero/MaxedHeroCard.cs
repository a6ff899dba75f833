namespace UI;

/// <summary>A hero's full card: figure, stars, rarity, skills and story, and the hero's power at a high level.</summary>
sealed class MaxedHeroCard(SceneObject card)
{
    /// <summary>Minimum level for which a hero's power is calculated.</summary>
    const int ShownLevel = 100;

    static readonly string[] rarities = ["Hero_Text_4", "Hero_Text_5", "Hero_Text_6", "Hero_Text_7", "Hero_Text_8"];

    readonly UIHero_Voice voice = new();

    public void Show(UIHeroInfoPopData info)
    {
        if (info.heroData is not { HeroCfg: { } row } hero) return;

        voice.SetHeroData(row.Id, HeroFigure.Show(card.Child("Hero/HeroSkeletal"), row), autoPlay: true);
        ShowName(row);
        ShowStats(hero, info.viewHeroData, row);
        UIHelper.FillList(card.Child("Middle/Info/Star/UpStar"), row.StarRating);
        ShowSkills(row, info.isGet ? hero.Level : 0);
        ShowStory(info.isGet, row);
        ShowExperience(info);
        card.Child("Middle/Button").Active = info.isShowGetBtn;
    }

    public void Clear() => voice.ClearData();

    /// <summary>Name of the rarity. There are more qualities than names, so the last name stands for all the rest.</summary>
    static string RarityOf(CR8Hero row) => LocalizationMgr.Get(rarities[Math.Clamp(row.HeroType, 1, rarities.Length) - 1]);

    void ShowName(CR8Hero row)
    {
        var name = card.Get<Text>("Middle/Name");
        name.Value = LocalizationMgr.Get(row.Name);
        name.Color = HeroUtils.GetColorByType(HeroUtils.ColorOf(row));
        UIHelper.SetImage(card.Get<Image>("Middle/Item/Icon"), row.Icon, "Hero");
        UIHelper.SetImage(card.Get<Image>("Middle/Item/HighLight"), HeroUtils.GetHightLightByType(HeroUtils.ColorOf(row)), "Common");
        UIHeroNewUtils.SetSoldierKind(card.Get<Image>("Middle/Name/Icon"), row.SoldiersType);
    }

    /// <param name="seen">Data of another player's hero. Always null, since the game doesn't show such cards.</param>
    void ShowStats(HeroData hero, ViewHeroData? seen, CR8Hero row)
    {
        int top = Math.Max(ShownLevel, hero.Level);
        string level = seen != null ? $"LV.{seen.Level}" : UIHeroNewUtils.LevelText(top);
        long power = seen?.Power ?? hero.PowerAt(top).Total;
        ShowStat("Info/Level", seen == null ? "Hero_top_form" : "MENU_level", level, row, "Lv/LevelText");
        ShowStat("Rarity", "Hero_Text_3", RarityOf(row), row);
        ShowStat("Power", seen == null ? "Hero_top_power" : "PLAYER_power_ini_cap", $"{power:N0}", row);
    }

    void ShowStat(string node, string titleKey, string value, CR8Hero row, string valueNode = "Text")
    {
        var quality = HeroUtils.ColorOf(row);
        var title = card.Get<Text>($"Middle/{node}/Top/Text");
        title.Value = LocalizationMgr.Get(titleKey);
        title.Color = HeroUtils.GetTitleColorByType(quality);
        var text = card.Get<Text>($"Middle/{node}/{valueNode}");
        text.Value = value;
        text.Color = HeroUtils.GetColorByType(quality);
    }

    /// <param name="heroLevel">Determines which levels of a skill have been reached; 0 for none.</param>
    void ShowSkills(CR8Hero row, int heroLevel)
    {
        List<HeroSkill> skills = [.. HeroSkill.AllOf(row).Take(row.SkillNum)];
        UIHelper.FillList(card.Child("Middle/Skill/Skill/Skill/Item"), skills, (slot, skill) =>
            new UIHero_Upgrade_SkillItem(slot).RefreshItem(skill, skill.LevelAt(heroLevel), isUnlock: true, row));
    }

    void ShowStory(bool isOwned, CR8Hero row)
    {
        var foot = card.Child("Buttom");
        foreach (string node in (string[])["ButtomTex", "ButtomTexNo"])
            foot.Get<Text>($"{node}/Text").Value = LocalizationMgr.Get(row.HeroText);
        foreach (string node in (string[])["ButtomTex", "SliderText", "Slider", "LevelTitle", "Add"])
            foot.Child(node).Active = isOwned;
        foot.Child("ButtomTexNo").Active = !isOwned;
    }

    /// <summary>Shows the experience available for the hero's next level.</summary>
    public void ShowExperience(UIHeroInfoPopData info)
    {
        if (!info.isGet || info.heroData is not { } hero) return;

        var foot = card.Child("Buttom");
        long needed = hero.HeroExp?.Exp ?? 0;
        foot.Get<Text>("LevelTitle").Value = UIHeroNewUtils.LevelText(hero.Level);
        foot.Get<Text>("SliderText/Left").Value = UIStringUtils.ExchangeValue(hero.UsableExp);
        foot.Get<Text>("SliderText/Right").Value = UIStringUtils.ExchangeValue(needed);
        foot.Get<Slider>("Slider").Value = needed > 0 ? Math.Min(1, (float)hero.UsableExp / needed) : 0;
    }
}
