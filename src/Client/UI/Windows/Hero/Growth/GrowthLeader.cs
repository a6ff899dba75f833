namespace UI;

/// <summary>The selected hero, with figure, name, power and skills.</summary>
sealed class GrowthLeader(SceneObject root) : WindowPart<UIHero_Upgrade>(root)
{
    const float TouchCooldown = 2;

    static readonly string[] heroNodes = ["HeroSkeletal", "Name", "Info/power", "Info/Level", "Info/Star", "Buttom/Skill"];

    [PopupField("HeroSkeletal")] SceneObject stand;
    [PopupField("Name/NameText")] Text heroName;
    [PopupField("Name/AttributeImage")] Image kind;
    [PopupField("Info/power/LeftPower/Text")] Text currentPower;
    [PopupField("Info/power/RightPower")] SceneObject powerPreview;
    [PopupField("Info/power/RightPower/Text")] Text powerPreviewText;
    [PopupField("Buttom/Skill")] HeroSkillSlots skills;

    readonly UIHero_Voice voice = new();
    float touchEndTime;

    public static string PowerOf(HeroData hero, int level, int star, int step)
    {
        HeroUtils.GetHeroPowerFrom(hero, level, star, step, out var power);
        return UIStringUtils.ExchangeCostValue(power.total);
    }

    public void Show(HeroData? hero)
    {
        foreach (string part in heroNodes) rootObj.Child(part).Active = hero != null;
        rootObj.Child("AddHero").Active = hero == null;
        if (hero is not { HeroCfg: { } row })
        {
            HeroFigure.Show(stand, null);
            return;
        }

        voice.SetHeroData(row.Id, HeroFigure.Show(stand, row, row.BustIcon), autoPlay: false);
        heroName.Value = LocalizationMgr.Get(row.Name);
        heroName.Color = HeroUtils.GetColorByType(HeroUtils.ColorOf(row));
        UIHeroNewUtils.SetSoldierKind(kind, row.SoldiersType);
        RefreshPower();
        RefreshSkill();
    }

    public void RefreshPower()
    {
        if (Window.Hero is not { } hero) return;

        currentPower.Value = PowerOf(hero, hero.Level, hero.Star, hero.StarStep);
        powerPreview.Active = false;
    }

    public void ShowPowerPreview(string power)
    {
        powerPreviewText.Value = power;
        powerPreview.Active = true;
    }

    public void RefreshSkill()
    {
        if (Window.Hero is { HeroCfg: { } row } hero) skills.Show(row, hero.Level);
    }

    public void OnHeroClick()
    {
        if (Clock.Time < touchEndTime) return;

        touchEndTime = Clock.Time + TouchCooldown;
        voice.OnHeroTouch();
    }

    protected override void OnLoad()
    {
        stand.OnClick(OnHeroClick);
        kind.SceneObject.OnClick(ExplainKind);
        rootObj.Child("Info/power/TipBtn").OnClick(ExplainPower);
    }

    protected override void OnHidden() => voice.ClearData();

    void ExplainKind()
    {
        if (Window.Hero?.HeroCfg is not { } row) return;

        string name = LocalizationMgr.Get(TableSet.Current.Evolution(row.SoldiersType, level: 1)?.Name ?? "");
        UIBubbleTipsMgr.I.ShowTip(new UIBubbleTipsMgr.UIBubbleTipsArgs
        {
            title = LocalizationMgr.Format("Single_arms_title", name),
            desc = LocalizationMgr.Format("Single_arms_tips", name),
            pos = UIHelper.CenterOf(kind.Transform),
            PosOffset = new(kind.RectTransform.Size.X / 2, 0, 0),
            arrowDir = ArrowDir.Left,
            KeepLeftRight = true,
        });
    }

    void ExplainPower()
    {
        if (Window.Hero is { } hero)
            PopupManager.I.ShowDialog<UIHeroPowerInfo>(new UIHeroPowerInfoData { hero = hero });
    }
}
