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

    /// <summary>Whoever opened the window closes it after a success. Any other answer frees its buttons.</summary>
    static bool IsWaiting => MessageMgr.Owes(typeof(TAnswer));

    /// <summary>Sends what the player has agreed to.</summary>
    protected abstract void Agree();

    protected override void OnLoad()
    {
        sceneObject.Child("Root/Title/CloseBtn").OnClick(() =>
        {
            if (!IsWaiting) Close();
        });
        sceneObject.Child(ButtonPath).OnClick(OnAgreed, unless: Reason.WhileOwed<TAnswer>);
    }

    protected override void OnShown()
    {
        came = Arrival.Now;
        if (Now is not { } now) return;

        UIHeroNewUtils.SetHeroItemData(sceneObject.Child("Root/LeftHeroItem/HeroItemNew"), now);
        UIHeroNewUtils.SetHeroItemData(sceneObject.Child("Root/RightHeroItem/HeroItemNew"), Then);
        HeroUtils.SetHeroStarItem(sceneObject.Child("Root/TopStarBG/StarBG1"), now.StarLv);
        HeroUtils.SetHeroStarItem(sceneObject.Child("Root/TopStarBG/StarBG2"), Then.StarLv);
        powerNow.Value = UIStringUtils.ExchangeValue(now.Power);
        powerThen.Value = UIStringUtils.ExchangeValue(Then.Power);
        HeroFigureRows.Show(sceneObject.Child("Root/Content/Bottom"), now, Then, withNames: true);
    }

    void OnAgreed()
    {
        if (Now != null && came.HearsClicks) Agree();
    }
}
