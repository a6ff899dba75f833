namespace UI;

public sealed class HeroInfoPreviewData : PopupData
{
    public int heroCfgId = -1;
    public int heroLevel = 1;

    /// <summary>Number of stars to show; 0 for the hero's own.</summary>
    public int heroStar;

    /// <summary>Power to show until the server sends a higher one.</summary>
    public long heroPower;
}

/// <summary>Shows any hero, owned or not, with their skills and the ways to get them.</summary>
[Beside(typeof(UIGiftPop))]
[Popup("Hero/HeroInfoPreview")]
public sealed class HeroInfoPreview : HistoricPopup
{
    [PopupField("Root/Page2")] HeroPortrait portrait;
    [PopupField("Root/Page2/SkillInfo")] HeroSkillSlots skills;
    [PopupField("Root/Page2/get_button")] SceneObject getButton;

    CR8Hero? hero;
    long heroPower;

    public override int PanelId { get; set; } = 68;
    public override EPopPanelType PopPanelType { get; set; } = EPopPanelType.FullScreen;
    public override bool PopBackEnabled => true;

    protected override void OnLoad() => getButton.OnClick(ShowSources);

    protected override void OnShown()
    {
        var info = Data as HeroInfoPreviewData ?? new();
        hero = CH<CR8Hero>.I(info.heroCfgId);
        if (hero == null)
        {
            D.Error($"There is no hero {info.heroCfgId} to show.");
            Hide();
            return;
        }

        var shown = HeroGameData.I.GenVirtualHeroData(hero.Id, info.heroLevel);
        portrait.Show(shown, info.heroStar > 0 ? info.heroStar : hero.StarRating, playVoice: true);
        ShowPower(info.heroPower);
        skills.Show(hero, info.heroLevel, isPreview: true);
        getButton.Active = hero.StarHave is not [];
        MessageMgr.RegisterMsg<HeroShowAck>(this, OnPowerReceived);
        MessageMgr.Send(new HeroShowReq { cfgId = hero.Id });
    }

    protected override void OnHidden() => portrait.Clear();

    void OnPowerReceived(HeroShowAck answer)
    {
        if (answer.errCode == ErrCodeSuccess && answer.cfgId == hero?.Id) ShowPower(Math.Max(heroPower, answer.power));
    }

    void ShowPower(long power)
    {
        heroPower = power;
        portrait.ShowPower(power);
    }

    void ShowSources()
    {
        if (hero != null && HeroSupply.SourcesOf(hero) is { Count: > 0 } ways)
            PopupManager.I.ShowDialog<UIComplementPop>(new UIComplementPopData { popShowEnum = UIComplementPopEnum.Hero, datas = ways });
    }
}
