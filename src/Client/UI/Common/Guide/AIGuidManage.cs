using System.Text.Json;
using Game.Fight.Skill;
using Game.Level;

namespace Logic;

/// <summary>Suggests something useful to do to new players who are idle. Each suggestion has a daily limit.</summary>
public sealed class AIGuidManage : SessionIns<AIGuidManage>
{
    enum Trigger { IdleIncomeFull = 1, FreeHeroDraw = 3, HeroSkillReady = 6, LoginReward, Never }

    /// <summary>How often a row was shown, and on which day of the year.</summary>
    sealed record AIGuideData(int Num, int TotalDay);

    const string Hud = nameof(UIMainPopup);
    const string City = nameof(UIMainCity);

    Dictionary<int, AIGuideData>? counts;

    /// <summary>Sorted once, since the rows may be checked every second.</summary>
    CAiGuide[]? byPriority;

    /// <summary>Time of the player's last click, scroll or key press.</summary>
    float clickTime;

    /// <summary>Time of the last suggestion or, if that was later, of the last login.</summary>
    float shownTime;

    string ClientAIGuidKey => $"CacheAccount_{LPlayer.I.PlayerID}";

    static bool IsPlayerActive => Input.PointerUp || Input.EnterDown || Input.BackDown
        || Input.Typed != "" || Input.Wheel != 0 || Input.Pages != 0 || Input.Arrows != default;

    static int Today => Clock.UtcNow.ToLocalTime().DayOfYear;
    static int Stage => LevelGameData.I.CurrGameLevel;

    public void Init()
    {
        counts = null;
        clickTime = 0;
        shownTime = Clock.Time;
        FrameUpdateMgr.RegisterRenderingUpdate(this, WatchTouches);
        FrameUpdateMgr.RegisterPerSecondFunListUpdate(this, SecondTick);
    }

    /// <summary>Shows the first suggestion that applies and hasn't reached today's limit. Returns false if there is none.</summary>
    public bool DoAIGuid()
    {
        counts ??= Guide.GuideConfig.ReadCounts<int, AIGuideData>(ClientAIGuidKey, owner: "the idle guide");
        byPriority ??= [.. CH<CAiGuide>.RawList().OrderBy(row => row.Priority)];
        foreach (var row in byPriority)
        {
            var last = counts.GetValueOrDefault(row.Id);
            int shown = last?.TotalDay == Today ? last.Num : 0;
            if (shown >= row.MaxTimes || !DoGuid(row)) continue;

            counts[row.Id] = new(shown + 1, Today);
            KeyStore.Set(ClientAIGuidKey, JsonSerializer.Serialize(counts));
            KeyStore.Save();
            return true;
        }

        return false;
    }

    void WatchTouches(float deltaTime)
    {
        if (IsPlayerActive) clickTime = Clock.Time;
    }

    void SecondTick(float deltaTime)
    {
        bool isIdle = Clock.Time - clickTime > MetaConfig.AiGuideParam[0];
        bool isDue = Clock.Time - shownTime > MetaConfig.AiGuideParam[1];
        if (isIdle && isDue && CanInterrupt() && DoAIGuid()) shownTime = Clock.Time;
    }

    static bool CanInterrupt() => LSwitchMgr.I.IsFunctionOpen(SwitchConfig.AIGuid_SWITCH)
        && MainTabs.Current != WORLD
        && Stage < MetaConfig.TriggerTutorialEndLevel
        && UIHelper.IsMainScreenFree;

    static bool DoGuid(CAiGuide row)
    {
        if (row.Range is not [var firstStage, var lastStage]) return false;

        bool isOver = lastStage != 0 && Stage > lastStage;
        if (Stage < firstStage || isOver) return false;

        // A row of an unknown kind has nothing to show, but counts as shown.
        var trigger = (Trigger)row.TriggerType;
        if (!Enum.IsDefined(trigger)) return true;
        if (StepsFor(trigger) is not { } steps) return false;

        UIGuid.StartGuid(new UIGuidData { guidItems = steps });
        return true;
    }

    /// <summary>Null when there is nothing to point at now.</summary>
    static List<UIGuidItem>? StepsFor(Trigger trigger) => trigger switch
    {
        // While visiting the field, the player is watching a fight, and going to the city would end it.
        Trigger.IdleIncomeFull or Trigger.FreeHeroDraw or Trigger.LoginReward when FieldVisit.I.IsOn => null,
        Trigger.IdleIncomeFull when LOfflineRevenue.I.offlineData is { } income && income.current >= income.max =>
            [ToCity(), Step(City, "Root/BuildingClickNode/BuildingTouch_7")],
        Trigger.FreeHeroDraw when LPlayer.I.IsAdvancedDrawFree && MenuOepnUtils.CheckFuncOpenState("City_Tavern") =>
            [
                ToCity(),
                Step(City, "Root/BuildingClickNode/BuildingTouch_5"),
                Step(nameof(UIHero_Upgrade_RecruitHero), UIHero_Upgrade_RecruitHero.AdvancedFreeButton),
            ],
        // Only show this while there is an enemy to hit, since the fight continues below the guide.
        Trigger.HeroSkillReady when FieldVisit.I.IsOn && IsSkillReady() =>
            [Step(Hud, HudHeroSkills.FirstButton, slide: true) with { ContinueWhile = IsSkillReady }],
        Trigger.LoginReward when ActivityGameData.I.CheckActvLoginHaveReward() =>
            [ToCity(), Step(Hud, HudSidebar.EventsButton)],
        _ => null,
    };

    /// <summary>Whether the first hero with a skill could use it now. The finger always points at that hero's button.</summary>
    static bool IsSkillReady()
    {
        var first = LineUpGameData.I.HeroesInField().FirstOrDefault(hero => hero.GetSkillCfg() != null);
        if (first is not { InSkillCD: false } || first.GetSkillCfg() is not { Cd: >= 1 }) return false;

        var fighter = GameLevelManager.I.Hero?.GetHeroById(first.ModelId);
        return fighter is { Data.IsDie: false } && SkillUtils.CanStrike(fighter);
    }

    static UIGuidItem ToCity() => Step(Hud, "content/MenuRoot/Menu/Skill", slide: true);
    static UIGuidItem Step(string window, string path, bool slide = false) => new() { UIName = window, UIItem = path, slide = slide };
}
