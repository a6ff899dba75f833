namespace UI;

/// <summary>Shows a new power on top of the page and counts up the difference. An increase also makes the number on the hero's page
/// sparkle.</summary>
sealed class PowerChange(SceneObject root) : WindowPart<UIHeroMainPop>(root)
{
    const float LeadSeconds = .15f, CountSeconds = .3f, StaySeconds = .95f;

    [PopupField("PowerChangeTips")] SceneObject banner;
    [PopupField("PowerChangeTips/PowerText")] Text total;
    [PopupField("PowerChangeTips/PowerText/AddText")] Text difference;
    [PopupField("Page2/Info/powerInfo/UI_zhanlikuang_shengji")] SceneObject glow;

    Tween? flow;

    public void Play(long before, long now)
    {
        Stop();
        if (before == now) return;

        string sign = now > before ? "+" : "-";
        banner.Active = true;
        glow.Active = now > before;
        total.Value = PublicFunc.FormatNumberThousands(now);
        difference.Value = "";
        difference.Color = Theme.Color(now > before ? "gain" : "loss");
        flow = Tween.Chain(Tween.Pause(LeadSeconds), Tween.Run(difference, CountSeconds, Count), Tween.Pause(StaySeconds)).OnEnd(Stop);

        void Count(float part) =>
            difference.Value = sign + UIStringUtils.ExchangeValue(Math.Ceiling((double)part * Math.Abs(now - before)));
    }

    public void Stop()
    {
        flow?.Kill();
        banner.Active = false;
        glow.Active = false;
    }

    [PopupEvent(TEventType.HeroPowerUp)]
    [PopupEvent(TEventType.HeroPowerDown)]
    void OnHeroPowerChanged(long heroId, long before)
    {
        if (Window.GetCurHeroData() is { } hero && hero.HeroId == heroId) Play(before, hero.Power);
    }
}
