using State = UI.UIHero_Upgrade.HeroOpState;

namespace UI;

/// <summary>What slides up over the hero's skills, one panel at a time, and the buttons that open and close it.</summary>
sealed class GrowthPanels(SceneObject root) : WindowPart<UIHero_Upgrade>(root)
{
    /// <summary>The panels, as the template's animator calls them.</summary>
    public const string Level = "Level", Star = "starUp", Skill = "skillUp";

    [PopupField("")] Animator panels;
    [PopupField("HeroNode/Info/Level/AddBtn")] SceneObject levelUpBtn;
    [PopupField("HeroNode/Info/Level/SubBtn")] SceneObject levelSubBtn;
    [PopupField("HeroNode/Info/Star/UpBtn")] SceneObject starUpBtn;
    [PopupField("HeroNode/Info/Star/DownBtn")] SceneObject starSubBtn;
    [PopupField("HeroNode/Info/Star/UpSkillBtn")] SceneObject skillUpBtn;
    [PopupField("HeroNode/Buttom/SkillUpPanel/CloseBtn")] SceneObject skillSubBtn;

    /// <summary>Null while none is open.</summary>
    public string? Current { get; private set; }

    public static bool HasPreview => LSwitchMgr.I.IsFunctionOpen(SwitchConfig.Hero_MaxStar_SkillUp);

    public void OpenPanel(string panel)
    {
        ClosePanels();
        Switch(panel);
    }

    /// <summary>False if none was open.</summary>
    public bool ClosePanels()
    {
        bool wasOpen = Current != null;
        Switch(null);
        if (wasOpen && Window.Hero != null) Window.ChangeState(State.CanUpgrade);
        return wasOpen;
    }

    /// <summary>Fills the open panel anew. One that has nothing left to offer closes.</summary>
    public void RefreshPanels()
    {
        if (Window.Hero is not { } hero) return;

        switch (Current)
        {
            case Level: Window.Level.RefreshLevelPanel(); break;
            case Star when !hero.MaxStar(out _): Window.Stars.RefreshStarUpPanel(hero); break;
            case Skill when GrowthStars.MayRaiseSkills(hero): Window.Stars.RefreshSkillUpPanel(hero); break;
            case Star or Skill: CloseAndForget(); break;
        }

        RefreshLayoutGroup();
    }

    protected override void OnLoad()
    {
        levelUpBtn.OnClick(Window.Level.OnClickLevelUpBtn);
        starUpBtn.OnClick(Window.Stars.OnClickStarUpBtn);
        skillUpBtn.OnClick(Window.Stars.OnClickSkillUpBtn);
        foreach (var button in (SceneObject[])[levelSubBtn, starSubBtn, skillSubBtn])
            button.OnClick(CloseAndForget);
    }

    protected override void OnHidden() => ClosePanels();

    void Switch(string? panel)
    {
        if (Current != null) panels.SetBool(Current, false);
        if (panel != null) panels.SetBool(panel, true);
        Current = panel;
        RefreshLayoutGroup();
    }

    /// <summary>Closes the panel, and shows the hero without what it has promised.</summary>
    void CloseAndForget()
    {
        ClosePanels();
        Window.Level.ShowExperience();
        Window.Leader.RefreshPower();
        Window.Leader.RefreshSkill();
    }

    /// <summary>Shows the buttons that open the panels for which the hero has the stars, and the one that closes the open panel.</summary>
    void RefreshLayoutGroup()
    {
        var hero = Current == null ? Window.Hero : null;
        starUpBtn.Active = hero?.MaxStar(out _) == false;
        skillUpBtn.Active = hero != null && GrowthStars.MayRaiseSkills(hero) && HasPreview;
        levelSubBtn.Active = Current == Level;
        starSubBtn.Active = Current == Star;
    }
}
