namespace UI;

/// <summary>Shows a hero after an important change, compared with before. Can be closed shortly after the figure has appeared.</summary>
public abstract class HeroResult : HistoricPopupLayer
{
    const int FanfareSound = 29;

    [PopupField("Root/Content/Hint")] SceneObject hint;

    Tween? entrance;
    bool canClose;

    public override EPopPanelType PopPanelType { get; set; } = EPopPanelType.Mask;

    /// <summary>In seconds after the window has opened.</summary>
    protected virtual float FigureDelay => 1.8f;

    /// <inheritdoc cref="FigureDelay"/>
    protected virtual float CloseDelay => 3.2f;

    /// <summary>Id of the hero, whose data already includes the change.</summary>
    protected abstract long HeroId { get; }

    protected HeroData? Now => HeroGameData.I.GetHeroById(HeroId);

    protected internal override void OnBack()
    {
        if (canClose) Close();
    }

    protected override void OnLoad() => sceneObject.Child("BG/NewBG").OnClick(OnBack);

    protected override void OnShown()
    {
        canClose = Now == null;
        hint.Active = false;
        if (Now is not { HeroCfg: { } row } now) return;

        var before = now.Before ?? now;
        ShowCards(before, now);
        sceneObject.Get<Text>("Root/Content/PowerItem/PowerLeft").Value = UIStringUtils.ExchangeValue(before.Power);
        sceneObject.Get<Text>("Root/Content/PowerItem/PowerRight").Value = UIStringUtils.ExchangeValue(now.Power);
        HeroStatRows.Show(sceneObject.Child("Root/Content/AttrItems"), before, now, withNames: false);
        if (now.Power > before.Power) GameAudio.PlayAudioInQ5R8(FanfareSound);
        PlayEntrance(now, row);
    }

    protected override void OnHidden() => entrance?.Kill();

    /// <summary>Called when the result has been visible long enough and the window may be closed.</summary>
    protected virtual void OnCloseable(HeroData now) { }

    protected virtual void ShowCards(HeroData before, HeroData now)
    {
        UIHeroNewUtils.SetHeroItemData(sceneObject.Child("Root/Content/LeftHeroItem/HeroItemNew"), before);
        UIHeroNewUtils.SetHeroItemData(sceneObject.Child("Root/Content/RightHeroItem/HeroItemNew"), now);
    }

    void PlayEntrance(HeroData now, CR8Hero row)
    {
        var stand = sceneObject.Child("Root/Content/Title/HeroSkeletal");
        HeroFigure.Show(stand, row, row.BustIcon);
        stand.Active = FigureDelay == 0;
        entrance?.Kill();
        entrance = Tween.Chain(
            Tween.Pause(FigureDelay).OnEnd(() => stand.Active = true),
            Tween.Pause(CloseDelay - FigureDelay).OnEnd(() => AllowClosing(now)));
    }

    void AllowClosing(HeroData now)
    {
        canClose = true;
        hint.Active = true;
        OnCloseable(now);
    }
}
