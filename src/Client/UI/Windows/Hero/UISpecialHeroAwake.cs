namespace UI;

/// <summary>
/// The hero who sleeps beside the road. Once the player calls her, a countdown starts, which is shortened by winning certain stages. At its
/// end, she wakes up, joins the player and gives them gifts.
/// </summary>
[Popup("Hero/SpecialHeroAwakeUI", Level = UIWidgetType.WT_Layer)]
public sealed class UISpecialHeroAwake : HistoricPopupLayer
{
    const string Card = "CentreOther/Animation";

    [PopupField($"{Card}/Middle/StartAwakeButton")] SceneObject startButton;
    [PopupField($"{Card}/Middle/SpeedUpAwakeNode")] SceneObject countdown;
    [PopupField($"{Card}/Middle/SpeedUpAwakeNode/Hint")] Text hint;
    [PopupField($"{Card}/Middle/SpeedUpAwakeNode/SpeedUpAwakeButton/LevelText")] Text wakeCaption;
    [PopupField($"{Card}/Middle/AwakeNode")] SceneObject steps;
    [PopupField($"{Card}/Middle/AwakeNode/AwakeButton")] SceneObject awakeButton;
    [PopupField($"{Card}/Middle/SkillInfo")] HeroSkillSlots skills;

    MaxedHeroCard hero = null!;
    bool showsSteps;

    public override bool LFullScreen => true;

    public override bool IsSeeThrough => Screen.IsWide;

    public override bool DisposeOnClose => true;

    static HeroReminder Sleep => LPlayer.I.SpecialHeroAwakeData ?? new();

    static bool HasStarted => Sleep.UnlockTime > 0;

    static bool IsAwake => HasStarted && GameTime.Time >= Sleep.UnlockTime;

    protected override void OnLoad()
    {
        hero = new(sceneObject.Child(Card));
        sceneObject.Child("BG").OnClick(Hide);
        sceneObject.Child($"{Card}/Close").OnClick(Hide);
        startButton.OnClick(() => MessageMgr.SendOnce(new UnlockHeroReminderReq()));
        countdown.Child("SpeedUpAwakeButton").OnClick(FetchOrShowSteps);
        awakeButton.OnClick(FetchOrLeave);
        steps.Child("TimeBg/ReturnBtn").OnClick(() => ShowSteps(false));
    }

    protected override void OnShown()
    {
        if (Data is UIHeroInfoPopData { heroData.HeroCfg: { } row } info)
        {
            hero.Show(info);
            skills.Show(row, heroLevel: 1, isPreview: true);
            Game.Utils.HeroUtils.SetHeroStarItem(sceneObject.Child($"{Card}/Middle/StarNode"), row.StarRating);
            UIHeroNewUtils.SetGrade(sceneObject.Child($"{Card}/Middle/GradeIcon"), row.HeroLetter);
        }

        ShowSteps(false);
        Every(1, ShowTime);
    }

    protected override void OnHidden() => hero.Clear();

    void ShowSteps(bool shown)
    {
        showsSteps = shown;
        RefreshButtons();
    }

    [PopupEvent(TEventType.OnHeroReminderInfoNtf)]
    void RefreshButtons()
    {
        startButton.Active = !HasStarted;
        countdown.Active = HasStarted && !showsSteps;
        steps.Active = HasStarted && showsSteps;
        ShowTime();

        foreach (var (i, step) in CH<CHeroReminder>.RawList().Index())
            ShowStep(steps.Child($"TimeBg/ItemsLayout/Item{i + 1}"), step);
    }

    /// <summary>Shows a stage, and how much earlier the hero wakes up if it is won.</summary>
    static void ShowStep(SceneObject place, CHeroReminder step)
    {
        bool isWon = step.Parameter1 < LevelGameData.I.CurrGameLevel;
        place.Child("Light").Active = isWon;
        place.Child("Grey").Active = !isWon;
        foreach (string variant in (string[])["Light", "Grey"])
        {
            place.Get<Text>($"{variant}/NumText1").Value = $"{step.Parameter1}";
            place.Get<Text>($"{variant}/NumText2").Value = LocalizationMgr.Format("Hero_wakes_earlier", step.Parameter2);
        }
    }

    void ShowTime()
    {
        long left = Math.Max(0, (Sleep.UnlockTime - GameTime.Time + 999) / 1000);
        var (hours, seconds) = Math.DivRem(left, 3600);
        countdown.Get<Text>("TimeBg/HourBg/Text").Value = $"{hours:00}";
        countdown.Get<Text>("TimeBg/MinBg/Text").Value = $"{seconds / 60:00}";
        countdown.Get<Text>("TimeBg/SecBg/Text").Value = $"{seconds % 60:00}";

        hint.Value = LocalizationMgr.Get(IsAwake ? "Hero_wakes_now" : "Hero_wakes_in");
        wakeCaption.Value = LocalizationMgr.Get(IsAwake ? "Hero_WakeUp_Text3" : "Hero_WakeUp_Text2");
        UIHelper.SetButtonText(awakeButton, LocalizationMgr.Get(IsAwake ? "Hero_WakeUp_Text3" : "Hero_wake_later"));
    }

    void FetchOrShowSteps()
    {
        if (IsAwake)
            Fetch();
        else
            ShowSteps(true);
    }

    void FetchOrLeave()
    {
        if (IsAwake)
            Fetch();
        else
            Hide();
    }

    static void Fetch() => MessageMgr.SendOnce(new HeroReminderGetAwardReq());
}
