namespace UI;

public sealed partial class UIMainPopup
{
    [PopupField("content/HangBattle")] public HudSpecialHero SpecialHero;
}

/// <summary>A hero asleep beside the board. She talks in her sleep now and then, and counts down once her name was called.</summary>
public sealed class HudSpecialHero(SceneObject root) : HudPart(root)
{
    /// <summary>How many different things she says in her sleep.</summary>
    const int TalkLines = 10;

    /// <summary>The look of the chest out of which her gifts come.</summary>
    const int GiftChest = 2;

    /// <summary>The hero of <see cref="MetaConfig.Hero_show"/> in her boat, since some roads lead through water.</summary>
    static readonly string[] figureAsleep = ["Models/Figures/ferrywoman_asleep.template"];

    /// <summary>The seconds from the start of one line to that of the next.</summary>
    static readonly float talkPause = MetaConfig.Hero_bubble_Interval_Time * 60;

    /// <summary>The seconds for which a line stays.</summary>
    static readonly float talkTime = MetaConfig.Hero_bubble_Continued_Time;

    /// <summary>Her place, from the lower right corner, until the bar with the era's tasks takes it.</summary>
    static readonly Vector2 low = new(-30, 196);

    /// <summary>Her place after that, above the chat's latest line.</summary>
    static readonly Vector2 beyondRoad = new(-656, 536);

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
    float sinceLine = talkPause / 2;

    static int HeroId => MetaConfig.Hero_show;

    static HeroReminder? Sleep => LPlayer.I.SpecialHeroAwakeData;

    static bool IsAsleep => Sleep is { IsGeted: false };

    [PopupEvent(TEventType.OnHeroReminderInfoNtf)]
    [PopupEvent(TEventType.OnRemoveAwakeHeroModel)]
    [PopupEvent(TEventType.EraLevelUpAck)]
    public override void Refresh()
    {
        place.Active = IsAsleep;
        bool isBeyondRoad = TaskGameData.I.EraTaskData?.curID > 0;
        place.RectTransform.AnchoredPosition = isBeyondRoad ? beyondRoad : low;
        TurnBubble(toRight: isBeyondRoad);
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

        // The flag says that she waits to be called, or to be fetched.
        flag.Active = !isCountingDown;
    }

    public override void OnUpdate(float deltaTime)
    {
        if (!place.IsActiveInScene) return;

        sinceLine += deltaTime;
        if (bubble.Active && sinceLine > talkTime)
            bubble.Active = false;
        else if (sinceLine > talkPause)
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
        sinceLine = 0;
        line = line % TalkLines + 1;
        words.Value = LocalizationMgr.Get($"Hero_shouts__Text{line}");
        bubble.Active = true;
    }

    /// <summary>Lets her words grow away from the nearer edge of the screen.</summary>
    void TurnBubble(bool toRight)
    {
        var balloon = bubble.Child("BG").RectTransform;
        var nearerCorner = new Vector2(toRight ? 0 : 1, 0);
        balloon.Pivot = nearerCorner;
        balloon.AnchorMax = nearerCorner;
        balloon.AnchorMin = nearerCorner;
    }

    /// <summary>Welcomes her, even when the player has closed her window before the answer.</summary>
    static void OnFetched(HeroReminderGetAwardAck answer)
    {
        if (answer.err != ErrCodeSuccess) return;

        PopupManager.I.ClosePopup<UISpecialHeroAwake>();
        UIHelper.ShowReward(answer.rewards, GiftChest, () => EventMgr.FireEvent(TEventType.OnRemoveAwakeHeroModel));
    }

    static void OnSpecialHeroClick() =>
        PopupManager.I.ShowLayer<UISpecialHeroAwake>(new UIHeroInfoPopData { heroData = HeroGameData.I.GetHeroByCfgId(HeroId) });
}
