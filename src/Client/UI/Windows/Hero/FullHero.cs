namespace UI;

/// <summary>What a full card shows.</summary>
public sealed class UIHeroInfoPopData : PopupData
{
    public HeroData? heroData;

    /// <summary>The player owns the hero, and can add experience.</summary>
    public bool isGet;

    /// <summary>Leads to where the hero is found.</summary>
    public bool isShowGetBtn;

    /// <summary>Another player's hero: level and power as they are there, in place of those at full strength.</summary>
    public ViewHeroData? viewHeroData;
}

/// <summary>What is known of another player's hero.</summary>
public sealed record ViewHeroData(int CfgID, int Level, long Power, int Star);

/// <summary>A hero at full strength: figure, stars, rarity, level and power at the top, skills and story.</summary>
sealed class FullHero(SceneObject card)
{
    /// <summary>Only heroes with many stars rise above it. They are shown as they are.</summary>
    const int TopLevel = 100;

    static readonly string[] rarities = ["Hero_Text_4", "Hero_Text_5", "Hero_Text_6", "Hero_Text_7", "Hero_Text_8"];

    readonly UIHero_Voice voice = new();

    public void Show(UIHeroInfoPopData info)
    {
        if (info.heroData?.HeroCfg is not { } row) return;

        voice.SetHeroData(row.Id, HeroFigure.Show(card.Child("Hero/HeroSkeletal"), row), true);
        var name = card.Get<Text>("Middle/Name");
        name.Value = LocalizationMgr.Get(row.Name);
        name.Color = HeroUtils.GetColorByType(ColorOf(row));
        UIHelper.SetImage(card.Get<Image>("Middle/Item/Icon"), row.Icon, "Hero");
        UIHelper.SetImage(card.Get<Image>("Middle/Item/HighLight"), HeroUtils.GetHightLightByType(ColorOf(row)), "Common");
        UIHeroNewUtils.SetSoldierKind(card.Get<Image>("Middle/Name/Icon"), row.SoldiersType);

        int top = Math.Max(TopLevel, info.heroData.Level);
        string level = info.viewHeroData is { } seen ? $"LV.{seen.Level}" : UIHeroNewUtils.LevelText(top);
        ShowFact("Info/Level", "Hero_top_form", level, row, "Lv/LevelText");
        ShowFact("Rarity", "Hero_Text_3", RarityOf(row), row);
        ShowFact("Power", "PLAYER_power_ini_cap", $"{info.viewHeroData?.Power ?? info.heroData.PowerAt(top).Total:N0}", row);

        UIHelper.FillList(card.Child("Middle/Info/Star/UpStar"), row.StarRating);
        ShowSkills(row, info.isGet ? info.heroData.Level : 0);
        ShowStory(info, row);
        card.Child("Middle/Button").Active = info.isShowGetBtn;
    }

    public void Clear() => voice.ClearData();

    /// <summary>There are more qualities than names; the last one stands for all beyond it.</summary>
    static string RarityOf(CR8Hero row) => LocalizationMgr.Get(rarities[Math.Clamp(row.HeroType, 1, rarities.Length) - 1]);

    /// <summary>The card has four colours. What is rarer than orange stays orange.</summary>
    internal static HeroType ColorOf(CR8Hero row) => (HeroType)Math.Min(row.HeroType, (int)HeroType.Orange);

    void ShowFact(string node, string titleKey, string value, CR8Hero row, string valueNode = "Text")
    {
        var quality = ColorOf(row);
        var title = card.Get<Text>($"Middle/{node}/Top/Text");
        title.Value = LocalizationMgr.Get(titleKey);
        title.Color = HeroUtils.GetTitleColorByType(quality);
        var text = card.Get<Text>($"Middle/{node}/{valueNode}");
        text.Value = value;
        text.Color = HeroUtils.GetColorByType(quality);
    }

    /// <param name="heroLevel">Says which levels of a skill are reached; 0 for a hero who isn't the player's.</param>
    void ShowSkills(CR8Hero row, int heroLevel)
    {
        List<HeroSkill> skills = [.. HeroSkill.AllOf(row).Take(row.SkillNum)];
        UIHelper.FillList(card.Child("Middle/Skill/Skill/Skill/Item"), skills, (slot, skill) =>
            new UIHero_Upgrade_SkillItem(slot).RefreshItem(skill, skill.LevelAt(heroLevel), isUnlock: true, row));
    }

    void ShowStory(UIHeroInfoPopData info, CR8Hero row)
    {
        var foot = card.Child("Buttom");
        foreach (string node in (string[])["ButtomTex", "ButtomTexNo"])
            foot.Get<Text>($"{node}/Text").Value = LocalizationMgr.Get(row.HeroText);
        foreach (string node in (string[])["ButtomTex", "SliderText", "Slider", "LevelTitle", "Add"])
            foot.Child(node).Active = info.isGet;
        foot.Child("ButtomTexNo").Active = !info.isGet;
        if (!info.isGet) return;

        long needed = info.heroData!.HeroExp?.Exp ?? 0;
        foot.Get<Text>("LevelTitle").Value = UIHeroNewUtils.LevelText(info.heroData.Level);
        foot.Get<Text>("SliderText/Left").Value = UIStringUtils.ExchangeValue(info.heroData.UsableExp);
        foot.Get<Text>("SliderText/Right").Value = UIStringUtils.ExchangeValue(needed);
        foot.Get<Slider>("Slider").Value = needed > 0 ? Math.Min(1, (float)info.heroData.UsableExp / needed) : 0;
    }
}
