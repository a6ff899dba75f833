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

/// <summary>Buttons for the active skills of the player's own heroes in the field.</summary>
public sealed class HudHeroSkills(SceneObject root) : HudPart(root)
{
    /// <summary>The path of the first hero's button in the main screen, for guides.</summary>
    public const string FirstButton = "content/MainBtns/btns/BG/Skill(Clone)/HeroSkillBtn";

    [PopupField("btns/BG")] UIGrid heroSkillGrid;

    readonly List<UIMainMenuHeroSKillItem> skillList = [];

    /// <summary>Heroes whose skill has been requested from the server, with the time of its previous use.</summary>
    readonly Dictionary<long, long> called = [];

    public bool HasAny => skillList.Exists(item => item.rootObj.Active);

    /// <summary>Makes all skills ready immediately. Only affects the client; the console command also notifies the server.</summary>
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

    /// <summary>
    /// Makes a hero use the skill once the server has confirmed the request. The server also sends earlier uses along with the list of
    /// heroes, which are ignored.
    /// </summary>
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

/// <summary>Button for a hero's skill. Bright if the skill is ready, otherwise shows the remaining cooldown.</summary>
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

        long cooldown = (int)skill.Cd * 1000L;
        long left = hero.SkillTime > 0 ? Math.Max(0, hero.SkillTime + cooldown - GameTime.Time) : 0;
        bool isReady = left == 0;
        if (isReady != wasReady) ShowReady(isReady);
        if (isReady) return;

        float share = left / (float)cooldown;
        heroSkillIconMask.Fill = share;
        heroSkillCD.Value = share;
        heroSkillCDText.Value = UIHelper.GetFormatTime(left);
    }

    protected override void OnInit() =>
        heroSkillBtn.OnClick(OnUseHeroSkill, unless: () => Fighter is { Data.IsDie: true } ? "Hero_Skill_Cant_Use" : null);

    void ShowReady(bool isReady)
    {
        // Deactivate the effect first, because its particles are only emitted when it is activated.
        skillBtnEffect.Active = false;
        skillBtnEffect.Active = isReady && wasReady == false;
        readyTips.Active = isReady;
        heroSkillCD.SceneObject.Active = !isReady;
        heroSkillIconMask.Fill = 0;
        wasReady = isReady;
    }

    /// <summary>Uses the skill. If it wouldn't hit anyone now, also shows a hint for the next time.</summary>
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
