using CurrencyGameData = Dizi.Game.Data.CurrencyGameData;

namespace Dizi.UI;

/// <summary>Shows the soldier drawn and the luck gained, with a button to draw again.</summary>
sealed class UILotteryPop_GetCard : LotteryPage
{
    /// <summary>Seconds until the first card is revealed.</summary>
    const float RevealDelay = .36f;

    /// <summary>Usual number of seconds from the request for another card until it is revealed.</summary>
    const float NextRevealDelay = .25f;

    const float RevealSeconds = .6f;
    const float LightDelay = .75f;

    /// <summary>How long a card stays revealed before the next one while the button is held.</summary>
    const float HeldFaceSeconds = .2f;

    /// <summary>Factor by which the time per card decreases while the button is held.</summary>
    const float SpeedUp = .9f;
    const float MinPace = .5f;

    readonly SceneObject objCard, objBtnContinue, objBtnLuckyTime;
    readonly SceneObject[] lights;
    readonly HoldingTip holdingTip = new("ToldOfHoldingForDraws", "Lottery_hold_to_draw");
    int pool;
    int grade;

    /// <summary>Time at which the card is revealed.</summary>
    float revealTime;

    /// <summary>Time at which the player last requested another card.</summary>
    float requestTime = float.MinValue;

    /// <summary>Factor for the duration of revealing and showing a card. It decreases while the button is held.</summary>
    float pace = 1;

    public UILotteryPop_GetCard(SceneObject root) : base(root)
    {
        objCard = root.Child("Card1");
        objBtnContinue = root.Child("Button_Yellow");
        objBtnLuckyTime = root.Child("Button_Lucky");
        lights = [root.Child("Card1/ui_jiesuo_card_appear"), root.Child("UI_UILotterynew")];
        objBtnContinue.OnEachClick(OnBtnContinue);
        objBtnLuckyTime.OnEachClick(() => DrawAgain(isHeld: false));
    }

    /// <summary>Whether the card has been visible for long enough and no other card has been requested.</summary>
    public bool IsSeen =>
        IsShow && !MessageMgr.IsAnswerPending(typeof(RandomSoliderAck)) && Clock.RealTime >= revealTime + HeldFaceSeconds * pace;

    /// <summary>
    /// Whether to keep drawing automatically: the card isn't a new kind or level, no lucky draw is due, and the player can pay.
    /// </summary>
    public bool CanContinue => !Draws.IsLastDrawNew && !Draws.IsLuckyTime() && CurrencyGameData.I.ResGold >= Draws.GetCurrDrawCost(pool);

    public void Show(int id, int fromPool, int addLuckyValue)
    {
        pool = fromPool;
        m_Root.Active = true;
        PlayReveal();
        UILotteryPopNew.SetSoldierUI(objCard, id);
        grade = TableSet.Current.Get<CArmy>(id).Quality - LowestLevel;
        ShowGrade(m_Root.Get<Text>("Grade/Text"), grade);
        ShowAddedLuck(addLuckyValue);
        OnUpdateBtn();
    }

    /// <summary>
    /// Reveals the card immediately. Returns false if there is none to reveal. Clicks do this first, so that a double click doesn't draw
    /// again or close the window before the player has seen the card.
    /// </summary>
    public bool SkipReveal()
    {
        if (!IsShow || Clock.RealTime >= revealTime) return false;

        revealTime = Clock.RealTime;
        Stop();
        GameAudio.PlayAudioInQ5R8(AudioID.UiCardLuckyFlip);
        objCard.Get<Animator>().Play("card_popup", from: 1);
        Light(true);
        return true;
    }

    public override void Stop() => Tween.KillAll(m_Root);

    public override void OnUpdateBtn()
    {
        bool isLucky = Draws.IsLuckyTime();
        objBtnLuckyTime.Active = isLucky;
        objBtnContinue.Active = !isLucky;
        ShowGoal(!isLucky);
        ShowPrice(objBtnContinue.Get<Text>("Text_Red"), Draws.GetCurrDrawCost(pool), CurrencyGameData.I.ResGold);
        ShowLuck();
    }

    /// <param name="isHeld">Whether the button has been held since the last card.</param>
    public void DrawAgain(bool isHeld)
    {
        if (SkipReveal()) return;

        pace = isHeld ? Math.Max(MinPace, pace * SpeedUp) : 1;
        requestTime = Clock.RealTime;
        Draws.RandomSoliderReq(pool);
    }

    void PlayReveal()
    {
        float turning = GetRevealDelay();
        revealTime = Clock.RealTime + turning;
        Light(false);
        m_Root.After(turning, () => GameAudio.PlayAudioInQ5R8(AudioID.UiCardLuckyFlip));
        m_Root.After(LightDelay, () => Light(true));
        objCard.Get<Animator>().Play("card_popup", from: (RevealDelay - turning) / RevealSeconds);
    }

    /// <summary>Seconds until the card is revealed. When drawing again, a short wait for the server is deducted.</summary>
    float GetRevealDelay()
    {
        float sinceClick = Clock.RealTime - requestTime;
        bool isDrawnAgain = sinceClick < 1;
        return isDrawnAgain ? Math.Max(0, NextRevealDelay * pace - sinceClick) : RevealDelay;
    }

    /// <summary>Explains the effect of a full bar and, if the player can choose between pools, which one to use last.</summary>
    void ShowGoal(bool isAhead)
    {
        var goal = m_Root.Get<Text>("Goal");
        goal.SceneObject.Active = isAhead;
        goal.Value = LocalizationMgr.Get(UIFormationDrawCard.HasPools ? "Lottery_luck_goal_pools" : "Lottery_luck_goal");
    }

    void ShowAddedLuck(int addLuckyValue)
    {
        int usualLuck = CH<CArmyDrawMode>.I(pool)?.Luck ?? 0;
        int multiple = usualLuck > 0 ? addLuckyValue / usualLuck : 0;
        m_Root.Get<Text>("Lucky_Value/Lucky_Text").Value = $"+{addLuckyValue}";
        m_Root.Get<Text>("Lucky_Value/Number").Value = multiple < 2 ? "" : $"x{multiple}";
    }

    void OnBtnContinue()
    {
        holdingTip.CountClick();
        DrawAgain(isHeld: false);
    }

    /// <summary>Switches the light around the card on or off. For a card above the lowest grade, also shows the grade's name.</summary>
    void Light(bool on)
    {
        Array.ForEach(lights, light => light.Active = on);
        m_Root.Child("Grade").Active = on && grade > 0;
    }
}
