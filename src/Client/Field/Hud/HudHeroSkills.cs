using Game.Fight.Skill;
using Game.Level;
using Game.Sprite;

namespace UI;

public sealed partial class UIMainPopup
{
    [PopupField("content/MainBtns")] public HudHeroSkills HeroSkills;

    /// <inheritdoc cref="HudHeroSkills.ResetSkillCD"/>
    public void ResetSkillCD() => HeroSkills.ResetSkillCD();
}

/// <summary>A button in the field's strip for each hero there who has an active skill.</summary>
public sealed class HudHeroSkills(SceneObject root) : HudPart(root)
{
    /// <summary>The path of the first hero's button in the main screen, for guides.</summary>
    public const string FirstButton = "content/MainBtns/btns/BG/Skill(Clone)/HeroSkillBtn";

    [PopupField("btns/BG")] UIGrid heroSkillGrid;

    readonly List<UIMainMenuHeroSKillItem> skillList = [];

    /// <summary>The heroes whose skills the player has called for, and when each was used before.</summary>
    readonly Dictionary<long, long> called = [];

    public bool HasAny => skillList.Exists(item => item.rootObj.Active);

    /// <summary>Makes all skills ready at once. The console tells the server, too.</summary>
    public void ResetSkillCD()
    {
        foreach (var hero in HeroGameData.I.GetHaveHeroList()) hero.UpdateSkillTime(hero.SkillId, 0);
    }

    [PopupEvent(TEventType.RefreshLineData)]
    [PopupEvent(TEventType.RefreshHeroData)]
    public override void Refresh()
    {
        List<HeroData> heroes = FieldVisit.I.IsOn ? [.. LineUpGameData.I.HeroesInField().Where(HasButton)] : [];
        while (skillList.Count < heroes.Count) skillList.Add(new(heroSkillGrid.AddItem(), Call));

        foreach (var (i, item) in skillList.Index()) item.RefreshSkillData(heroes.ElementAtOrDefault(i));
        Hud.RefreshBtns();
    }

    static bool HasButton(HeroData hero) =>
        hero.GetSkillCfg() != null && (!HeroSkillConfig.enableOldHero || hero.ModelId == HeroSkillConfig.HeroId);

    public override void OnUpdate(float deltaTime)
    {
        foreach (var item in skillList) item.HeroSkillCDUpdate();
    }

    protected override void OnShown() => MessageMgr.RegisterMsg<ReleaseHeroSkillAck>(this, OnReleaseHeroSkillAck);

    void Call(HeroData hero)
    {
        called[hero.HeroId] = hero.SkillTime;
        MessageMgr.Send(new ReleaseHeroSkillReq { heroId = hero.HeroId, skillId = hero.SkillId });
    }

    /// <summary>Lets a hero use his skill once the server agrees. With a new connection it also tells of uses that are over.</summary>
    void OnReleaseHeroSkillAck(ReleaseHeroSkillAck answer)
    {
        bool isCalled = called.TryGetValue(answer.heroId, out long before) && answer.lastReleaseTime > before;
        if (!isCalled || answer.err != ErrCodeSuccess) return;

        called.Remove(answer.heroId);
        if (HeroGameData.I.GetHeroById(answer.heroId) is not { } hero || MapManager.I.MapInfo_.Alive is not { } field)
            return;

        GameLevelManager.I.Hero?.GetHeroById(hero.ModelId)?.UseActiveSkill(field.MapBattleCenter.Position);
    }
}

/// <summary>A hero's skill: bright when it can be used, else with the time that it still needs.</summary>
public sealed class UIMainMenuHeroSKillItem(SceneObject root, Action<HeroData> call) : UIWidgetBase(root)
{
    [PopupField("HeroSkillBtn")] SceneObject heroSkillBtn;
    [PopupField("HeroSkillBtn/Icon")] Image heroSkillIconMask;
    [PopupField("HeroSkillBtn/IconCD")] Image heroSkillIcon;
    [PopupField("Slider")] Slider heroSkillCD;
    [PopupField("Slider/Text")] Text heroSkillCDText;
    [PopupField("Ready")] SceneObject readyTips;
    [PopupField("ui_button_ok")] SceneObject skillBtnEffect;

    HeroData? heroData;
    bool? wasReady;

    /// <summary>The hero in the field.</summary>
    THero? Fighter => heroData is { } hero ? GameLevelManager.I.Hero?.GetHeroById(hero.ModelId) : null;

    public void RefreshSkillData(HeroData? hero)
    {
        if (heroData != hero) wasReady = null;
        heroData = hero;
        SetRootVisible(hero != null);
        if (hero?.GetSkillCfg() is { } skill) UIHelper.SetImage(heroSkillIcon, skill.Icon, "MainView");
    }

    public void HeroSkillCDUpdate()
    {
        if (heroData is not { } hero || hero.GetSkillCfg() is not { } skill) return;

        long wait = (int)skill.Cd * 1000L;
        long left = hero.SkillTime > 0 ? Math.Max(0, hero.SkillTime + wait - GameTime.Time) : 0;
        bool isReady = left == 0;
        if (isReady != wasReady) ShowReady(isReady);
        if (isReady) return;

        float share = left / (float)wait;
        heroSkillIconMask.Fill = share;
        heroSkillCD.Value = share;
        heroSkillCDText.Value = UIHelper.GetFormatTime(left);
    }

    protected override void OnInit() =>
        heroSkillBtn.OnClick(OnUseHeroSkill, unless: () => Fighter is { Data.IsDie: true } ? "Hero_Skill_Cant_Use" : null);

    void ShowReady(bool isReady)
    {
        // The effect's emitters burst whenever they are shown.
        skillBtnEffect.Active = false;
        skillBtnEffect.Active = isReady && wasReady == false;
        readyTips.Active = isReady;
        heroSkillCD.SceneObject.Active = !isReady;
        heroSkillIconMask.Fill = 0;
        wasReady = isReady;
    }

    /// <summary>Uses the skill. A player who strikes the empty ground reads what to do the next time.</summary>
    void OnUseHeroSkill()
    {
        if (heroData is not { InSkillCD: false } hero || Fighter is not { } fighter) return;

        if (!SkillUtils.CanStrike(fighter))
        {
            bool isNobodyThere = SpriteManager.I.FindAllEnemies() is [];
            FloatTips.FloatKey(isNobodyThere ? "Field_skill_nobody" : "Field_skill_far");
        }

        call(hero);
    }
}
