using State = UI.UIHero_Upgrade.HeroOpState;

namespace UI;

/// <summary>Panels that slide up over the hero's skills, one at a time, and the buttons that open and close them.</summary>
sealed class GrowthPanels(SceneObject root) : WindowPart<UIHero_Upgrade>(root)
{
    /// <summary>Names of the panels in the template's animator.</summary>
    public const string Level = "Level", Star = "starUp", Skill = "skillUp";

    [PopupField("")] Animator panels;
    [PopupField("HeroNode/Info/Level/AddBtn")] SceneObject levelUpBtn;
    [PopupField("HeroNode/Info/Level/SubBtn")] SceneObject levelSubBtn;
    [PopupField("HeroNode/Info/Star/UpBtn")] SceneObject starUpBtn;
    [PopupField("HeroNode/Info/Star/DownBtn")] SceneObject starSubBtn;
    [PopupField("HeroNode/Info/Star/UpSkillBtn")] SceneObject skillUpBtn;
    [PopupField("HeroNode/Buttom/SkillUpPanel/CloseBtn")] SceneObject skillSubBtn;

    /// <summary>The open panel; null if there is none.</summary>
    public string? Current { get; private set; }

    public static bool HasPreview => LSwitchMgr.I.IsFunctionOpen(SwitchConfig.Hero_MaxStar_SkillUp);

    public void OpenPanel(string panel)
    {
        ClosePanels();
        Switch(panel);
    }

    /// <summary>Closes the open panel. Returns false if there was none.</summary>
    public bool ClosePanels()
    {
        bool wasOpen = Current != null;
        Switch(null);
        if (wasOpen && Window.Hero != null) Window.ChangeState(State.CanUpgrade);
        return wasOpen;
    }

    /// <summary>Refreshes the open panel. Those for stars and skills close if they have nothing more to offer.</summary>
    public void RefreshPanels()
    {
        if (Window.Hero is not { } hero) return;

        switch (Current)
        {
            case Level: Window.Level.RefreshLevelPanel(); break;
            case Star when !hero.MaxStar(out _): Window.Stars.RefreshStarUpPanel(hero); break;
            case Skill when GrowthStars.CanRaiseSkills(hero): Window.Stars.RefreshSkillUpPanel(hero); break;
            case Star or Skill: CloseAndResetPreview(); break;
        }

        RefreshButtons();
    }

    protected override void OnLoad()
    {
        levelUpBtn.OnClick(Window.Level.OnClickLevelUpBtn);
        starUpBtn.OnClick(Window.Stars.OnClickStarUpBtn);
        skillUpBtn.OnClick(Window.Stars.OnClickSkillUpBtn);
        foreach (var button in (SceneObject[])[levelSubBtn, starSubBtn, skillSubBtn])
            button.OnClick(CloseAndResetPreview);
    }

    protected override void OnHidden() => ClosePanels();

    void Switch(string? panel)
    {
        if (Current != null) panels.SetBool(Current, false);
        if (panel != null) panels.SetBool(panel, true);
        Current = panel;
        RefreshButtons();
    }

    /// <summary>Closes the panel and removes its preview from the hero.</summary>
    void CloseAndResetPreview()
    {
        ClosePanels();
        Window.Level.ShowExperience();
        Window.Leader.RefreshPower();
        Window.Leader.RefreshSkill();
    }

    void RefreshButtons()
    {
        var hero = Current == null ? Window.Hero : null;
        starUpBtn.Active = hero?.MaxStar(out _) == false;
        skillUpBtn.Active = hero != null && GrowthStars.CanRaiseSkills(hero) && HasPreview;
        levelSubBtn.Active = Current == Level;
        starSubBtn.Active = Current == Star;
    }
}
