using Game.Level;

namespace UI;

public sealed partial class UIMainPopup
{
    [PopupField("content/HeroEventBtnRoot")] public HudHeroEvent HeroEvent;
}

/// <summary>Offers a hero whom the player doesn't own. If tapped in time, the hero joins the field for a while.</summary>
public sealed class HudHeroEvent(SceneObject root) : HudPart(root)
{
    [PopupField("HeroEventBtn")] SceneObject heroEventBtn;
    [PopupField("HeroEventBtn/Icon")] Image heroEventIcon;
    [PopupField("HeroEventBtn/IconCD")] Image heroEventIconCD;
    [PopupField("HeroEventBtn/ADIcon")] SceneObject heroEventAdIcon;

    enum HeroTryEventState
    {
        None,

        /// <summary>The hero is offered and can be tapped.</summary>
        Offered,

        /// <summary>The player has tapped the hero. Waiting for the server's answer.</summary>
        Requested,

        /// <summary>The hero is fighting in the field.</summary>
        Trying,
    }

    HeroTryEventState curHeroTryEventState;
    int curHeroEventId;
    TestHeroData? testHeroData;
    long lastHeroEventTime;

    float Duration => curHeroTryEventState == HeroTryEventState.Trying ? MetaConfig.HeroEventsTime : MetaConfig.EventsTime;

    /// <summary>Called when the visit is over.</summary>
    public void Stop()
    {
        if (curHeroTryEventState != HeroTryEventState.None) HeroTryEnd();
    }

    public override void OnTabSelected() => ShowButton();

    public override void OnContentToggled(bool isShown) => ShowButton();

    public override void OnUpdate(float deltaTime)
    {
        if (curHeroTryEventState == HeroTryEventState.None) return;

        float left = Duration - (GameTime.Time - lastHeroEventTime) / 1000f;
        heroEventIconCD.Fill = Math.Max(0, left / Duration);
        if (left > 0) return;

        if (curHeroTryEventState != HeroTryEventState.Trying) SendHeroTryEvent(false);
        HeroTryEnd();
    }

    protected override void OnLoad()
    {
        heroEventBtn.OnClick(OnTryHero);
        heroEventAdIcon.Active = false;
        ShowButton();
    }

    protected override void OnShown()
    {
        MessageMgr.RegisterMsg<EggEventNtf>(this, OnEggEventNtf);
        MessageMgr.RegisterMsg<AcceptEggEventAck>(this, OnAcceptEggEventAck);
    }

    void OnEggEventNtf(EggEventNtf notice)
    {
        if (curHeroTryEventState != HeroTryEventState.None || !FieldVisit.I.IsOn || !MenuOepnUtils.HeroTryEventState) return;
        if (CH<CR8Events>.I(notice.eventId)?.EventString != "HeroEvents") return;

        curHeroEventId = notice.eventId;
        UIHelper.SetImage(heroEventIcon, "ui/question");
        ChangeHeroTryEventState(HeroTryEventState.Offered);
    }

    void OnTryHero()
    {
        if (curHeroTryEventState != HeroTryEventState.Offered) return;

        // Restart the timer, so that a tap in the last second still leaves time for the answer.
        ChangeHeroTryEventState(HeroTryEventState.Requested);
        SendHeroTryEvent(true);
    }

    void SendHeroTryEvent(bool accept) =>
        MessageMgr.Send(new AcceptEggEventReq { accept = accept, eventId = curHeroEventId });

    void OnAcceptEggEventAck(AcceptEggEventAck answer)
    {
        bool isAwaited = curHeroTryEventState == HeroTryEventState.Requested;
        if (!isAwaited || answer.err != ErrCodeSuccess || answer.hero is not { } hero) return;

        testHeroData = new() { heroId = hero.cfgId, heroServerId = hero.heroId };
        FightHeroData.I.AddHeroTry(testHeroData);
        if (GameLevelManager.I.Hero?.CreateHeroByTry(testHeroData, hero.level) != true)
        {
            HeroTryEnd();
            return;
        }

        UIHelper.SetImage(heroEventIcon, CH<CR8Hero>.I(hero.cfgId)?.Icon1 ?? "");
        ChangeHeroTryEventState(HeroTryEventState.Trying);
    }

    void ChangeHeroTryEventState(HeroTryEventState state)
    {
        curHeroTryEventState = state;
        lastHeroEventTime = GameTime.Time;
        ShowButton();
    }

    void HeroTryEnd()
    {
        if (curHeroTryEventState == HeroTryEventState.Trying)
            MessageMgr.Send(new EggEventTerminatedReq { eventId = curHeroEventId });
        curHeroTryEventState = HeroTryEventState.None;
        ShowButton();
        if (testHeroData is not { } guest) return;

        testHeroData = null;
        FightHeroData.I.RemoveHeroTry(guest.heroId);
    }

    /// <summary>Shows the button on the battle tab while there is an offer or a guest.</summary>
    void ShowButton() => rootObj.Active = curHeroTryEventState != HeroTryEventState.None && Tab == TRAIN && Hud.Content.IsShown;

    /// <summary>Removes the guest if the player now has the same hero in the field.</summary>
    [PopupEvent(TEventType.RefreshCityHeroBefore)]
    void OnRefreshHeroLineDataBefore()
    {
        if (testHeroData is { } guest && LineUpGameData.I.HeroesInField().Any(hero => hero.ModelId == guest.heroId))
            HeroTryEnd();
    }
}
