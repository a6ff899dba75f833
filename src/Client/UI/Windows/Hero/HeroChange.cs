namespace UI;

/// <summary>
/// Asks before a step that changes a hero, and compares the hero as it is with what the server says it would become. After the
/// player has agreed it waits for the answer; a refusal wakes it.
/// </summary>
public abstract class HeroChange<TAnswer> : HistoricPopupLayer where TAnswer : class, IMessage
{
    [PopupField("Root/Content/Top/BG/PowerLeft")] Text powerNow;
    [PopupField("Root/Content/Top/BG/PowerRight")] Text powerThen;

    /// <summary>
    /// When the window opened. The button that asked for the preview may lie right under the one that agrees, and a double click on it
    /// doesn't agree.
    /// </summary>
    Arrival came;

    public override EPopPanelType PopPanelType { get; set; } = EPopPanelType.Mask;
    public override bool PopBackEnabled => !IsWaiting;

    /// <summary>The key would close the hero's page as well, and the player would never see what came of the step.</summary>
    public override bool IgnoresBackKey => IsWaiting;

    /// <summary>The button that agrees.</summary>
    protected abstract string ButtonPath { get; }

    /// <summary>The hero after the step, from the preview.</summary>
    protected abstract HeroData Then { get; }

    protected HeroData? Now => HeroGameData.I.GetHeroById(Then.HeroId);

    protected bool IsWaiting { get; private set; }

    protected abstract void Agree();

    protected override void OnLoad()
    {
        sceneObject.Child("Root/Title/CloseBtn").OnClick(() =>
        {
            if (!IsWaiting) Close();
        });
        sceneObject.Child(ButtonPath).OnClick(OnAgreed, unless: () => IsWaiting ? "" : null);
    }

    /// <summary>Whoever opened the window closes it after a success. Any other answer frees its buttons, and so does a lost one.</summary>
    protected override void RegisterEvent()
    {
        MessageMgr.RegisterMsg<TAnswer>(this, _ => IsWaiting = false);
        EventMgr.RegisterEvent(TEventType.ReconnectSuccess, () => IsWaiting = false, this);
    }

    protected override void OnShown()
    {
        came = Arrival.Now;
        IsWaiting = false;
        if (Now is not { } now) return;

        UIHeroNewUtils.SetHeroItemData(sceneObject.Child("Root/LeftHeroItem/HeroItemNew"), now);
        UIHeroNewUtils.SetHeroItemData(sceneObject.Child("Root/RightHeroItem/HeroItemNew"), Then);
        HeroUtils.SetHeroStarItem(sceneObject.Child("Root/TopStarBG/StarBG1"), now.StarLv);
        HeroUtils.SetHeroStarItem(sceneObject.Child("Root/TopStarBG/StarBG2"), Then.StarLv);
        powerNow.Value = UIStringUtils.ExchangeValue(now.Power);
        powerThen.Value = UIStringUtils.ExchangeValue(Then.Power);
        HeroFigureRows.Show(sceneObject.Child("Root/Content/Bottom"), now, Then, withNames: true);
    }

    protected void Ask(IMessage request)
    {
        IsWaiting = true;
        MessageMgr.Send(request);
    }

    void OnAgreed()
    {
        if (Now != null && came.HearsClicks) Agree();
    }
}

/// <summary>Shows a hero after a great step, beside what it was before. It can be closed once the figure stands.</summary>
public abstract class HeroResult : HistoricPopupLayer
{
    const int Fanfare = 29;

    [PopupField("Root/Content/Hint")] SceneObject hint;

    Tween? entrance;
    bool canClose;

    public override EPopPanelType PopPanelType { get; set; } = EPopPanelType.Mask;

    /// <summary>In seconds after the opening.</summary>
    protected virtual float FigureAfter => 1.8f;

    /// <inheritdoc cref="FigureAfter"/>
    protected virtual float CloseAfter => 3.2f;

    /// <summary>The owned hero, to whom the answer has been applied.</summary>
    protected abstract long HeroId { get; }

    protected HeroData? Now => HeroGameData.I.GetHeroById(HeroId);

    protected override void OnLoad() => sceneObject.Child("BG/NewBG").OnClick(() =>
    {
        if (!canClose) return;

        canClose = false;
        Close();
    });

    protected override void OnShown()
    {
        canClose = false;
        hint.Active = false;
        if (Now is not { HeroCfg: { } row } now) return;

        var before = now.Before ?? now;
        ShowCards(before, now);
        sceneObject.Get<Text>("Root/Content/PowerItem/PowerLeft").Value = UIStringUtils.ExchangeValue(before.Power);
        sceneObject.Get<Text>("Root/Content/PowerItem/PowerRight").Value = UIStringUtils.ExchangeValue(now.Power);
        HeroFigureRows.Show(sceneObject.Child("Root/Content/AttrItems"), before, now, withNames: false);
        if (now.Power > before.Power) GameAudio.PlayAudioInQ5R8(Fanfare);
        PlayEntrance(now, row);
    }

    protected override void OnHidden() => entrance?.Kill();

    /// <summary>Called when the player has seen the result for long enough, and may leave.</summary>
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
        stand.Active = FigureAfter == 0;
        entrance?.Kill();
        entrance = Tween.Chain(
            Tween.Pause(FigureAfter).OnEnd(() => stand.Active = true),
            Tween.Pause(CloseAfter - FigureAfter).OnEnd(() => LetGo(now)));
    }

    void LetGo(HeroData now)
    {
        canClose = true;
        hint.Active = true;
        OnCloseable(now);
    }
}

/// <summary>The rows of a hero's four figures, each before and after a step.</summary>
static class HeroFigureRows
{
    public static void Show(SceneObject rows, HeroData before, HeroData after, bool withNames)
    {
        foreach (var (index, attribute) in HeroInfoPage.Attributes.Index())
        {
            var row = rows.Child($"Attr{index + 1}");
            string value = UIStringUtils.ExchangeValue(attribute.Of(before));
            row.Get<Text>("Txt1").Value = withNames ? UIHelper.Pair(LocalizationMgr.Get(attribute.NameKey), value) : value;
            var then = row.Get<Text>("Txt2");
            then.Value = UIStringUtils.ExchangeValue(attribute.Of(after));
            LackColor.Show(then, attribute.Of(after) < attribute.Of(before));
        }
    }
}
