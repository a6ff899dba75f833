namespace UI;

public sealed partial class UIMainPopup
{
    [PopupField("content/HangBattle")] public HudSpecialHero SpecialHero;
}

/// <summary>A hero who sleeps beside the road and sometimes talks in her sleep. Once she has been called, a countdown is shown.</summary>
public sealed class HudSpecialHero(SceneObject root) : HudPart(root)
{
    /// <summary>Number of different lines that she says in her sleep.</summary>
    const int TalkLineCount = 10;

    /// <summary>The kind of chest that contains her gifts.</summary>
    const int GiftChest = 2;

    /// <summary>The hero from <see cref="MetaConfig.Hero_show"/>, sitting in her boat because some roads lead through water.</summary>
    static readonly string[] figureAsleep = ["Models/Figures/ferrywoman_asleep.template"];

    /// <summary>Seconds between the starts of two lines.</summary>
    static readonly float talkInterval = MetaConfig.Hero_bubble_Interval_Time * 60;

    /// <summary>Seconds for which a line is shown.</summary>
    static readonly float talkDuration = MetaConfig.Hero_bubble_Continued_Time;

    /// <summary>Her offset from the lower right corner during the first era.</summary>
    static readonly Vector2 positionInCorner = new(-30, 196);

    /// <summary>Her offset after that.</summary>
    static readonly Vector2 positionAboveChat = new(-656, 536);

    [PopupField("BG")] SceneObject place;
    [PopupField("BG/SkeletalHeroNode")] SceneObject stand;
    [PopupField("BG/SkeletalTouchArea")] SceneObject touchArea;
    [PopupField("BG/SkeletalTouchArea/HeroFlag")] SceneObject flag;
    [PopupField("BG/SkeletalTouchArea/HeroDialogNode")] SceneObject bubble;
    [PopupField("BG/SkeletalTouchArea/HeroDialogNode/BG/Text")] Text words;
    [PopupField("BG/SkeletalHeroLefeTime")] SceneObject countdown;
    [PopupField("BG/SkeletalHeroLefeTime/InfoNode/BG/Text")] Text timeLeft;

    int line;

    /// <summary>The seconds since she began her last line.</summary>
    float secondsSinceLine = talkInterval / 2;

    static int HeroId => MetaConfig.Hero_show;

    static HeroReminder? Sleep => LPlayer.I.SpecialHeroAwakeData;

    static bool IsAsleep => Sleep is { IsGeted: false };

    [PopupEvent(TEventType.OnHeroReminderInfoNtf)]
    [PopupEvent(TEventType.OnRemoveAwakeHeroModel)]
    [PopupEvent(TEventType.EraLevelUpAck)]
    public override void Refresh()
    {
        place.Active = IsAsleep;
        bool hasTaskBar = TaskGameData.I.EraTaskData?.curID > 0;
        place.RectTransform.AnchoredPosition = hasTaskBar ? positionAboveChat : positionInCorner;
        FlipBubble(toRight: hasTaskBar);
        HeroFigure.Show(stand, IsAsleep ? CH<CR8Hero>.I(HeroId) : null, figureAsleep);
        OnSecond();
    }

    public override void OnSecond()
    {
        if (!IsAsleep) return;

        long left = (Sleep!.UnlockTime - GameTime.Time) / 1000;
        bool isCountingDown = Sleep.UnlockTime > 0 && left > 0;
        countdown.Active = isCountingDown;
        if (isCountingDown) timeLeft.Value = UIStringUtils.SecondsToFormatTimeHHMMSS(left);

        // The flag means that the player can call her or, after the countdown, collect her.
        flag.Active = !isCountingDown;
    }

    public override void OnUpdate(float deltaTime)
    {
        if (!place.IsActiveInScene) return;

        secondsSinceLine += deltaTime;
        if (bubble.Active && secondsSinceLine > talkDuration)
            bubble.Active = false;
        else if (secondsSinceLine > talkInterval)
            ShowSpecialHeroTalkDialog();
    }

    protected override void OnLoad()
    {
        touchArea.OnClick(OnSpecialHeroClick);
        bubble.Active = false;
    }

    protected override void OnShown()
    {
        MessageMgr.RegisterMsg<HeroReminderGetAwardAck>(this, OnFetched);
        Refresh();
    }

    void ShowSpecialHeroTalkDialog()
    {
        secondsSinceLine = 0;
        line = line % TalkLineCount + 1;
        words.Value = LocalizationMgr.Get($"Hero_shouts__Text{line}");
        bubble.Active = true;
    }

    /// <summary>Makes the speech bubble extend away from the nearer edge of the screen.</summary>
    void FlipBubble(bool toRight)
    {
        var balloon = bubble.Child("BG").RectTransform;
        var nearerCorner = new Vector2(toRight ? 0 : 1, 0);
        balloon.Pivot = nearerCorner;
        balloon.AnchorMax = nearerCorner;
        balloon.AnchorMin = nearerCorner;
    }

    /// <summary>Shows her gifts, even if the player has closed her window before the server answered.</summary>
    static void OnFetched(HeroReminderGetAwardAck answer)
    {
        if (answer.err != ErrCodeSuccess) return;

        PopupManager.I.ClosePopup<UISpecialHeroAwake>();
        UIHelper.ShowReward(answer.rewards, GiftChest, () => EventMgr.FireEvent(TEventType.OnRemoveAwakeHeroModel));
    }

    static void OnSpecialHeroClick() =>
        PopupManager.I.ShowLayer<UISpecialHeroAwake>(new UIHeroInfoPopData { heroData = HeroGameData.I.GetHeroByCfgId(HeroId) });
}
