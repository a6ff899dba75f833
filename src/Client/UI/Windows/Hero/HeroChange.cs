namespace UI;

/// <summary>
/// Asks for confirmation before a change to a hero, and compares the hero with the server's preview of the result. After the player has
/// confirmed, the window can't be closed until the answer arrives.
/// </summary>
public abstract class HeroChange<TAnswer> : HistoricPopupLayer where TAnswer : class, IMessage
{
    [PopupField("Root/Content/Top/BG/PowerLeft")] Text currentPower;
    [PopupField("Root/Content/Top/BG/PowerRight")] Text newPower;

    /// <summary>
    /// When the window opened. The button that requested the preview may be at the same position as the confirm button, so a double click
    /// must not count as a confirmation.
    /// </summary>
    ClickGuard came;

    public override EPopPanelType PopPanelType { get; set; } = EPopPanelType.Mask;
    public override bool PopBackEnabled => !IsWaiting;

    /// <summary>True while waiting for the answer, so that the player sees the result.</summary>
    public override bool IgnoresBackKey => IsWaiting;

    /// <summary>Path of the confirm button.</summary>
    protected abstract string ButtonPath { get; }

    /// <summary>The hero after the change, from the server's preview.</summary>
    protected abstract HeroData After { get; }

    protected HeroData? Now => HeroGameData.I.GetHeroById(After.HeroId);

    /// <summary>Whether the answer is still due. After a success, the window's opener closes it.</summary>
    static bool IsWaiting => MessageMgr.IsAnswerPending(typeof(TAnswer));

    /// <summary>Sends the confirmed request.</summary>
    protected abstract void Agree();

    protected override void OnLoad()
    {
        sceneObject.Child("Root/Title/CloseBtn").OnClick(() =>
        {
            if (!IsWaiting) Close();
        });
        sceneObject.Child(ButtonPath).OnClick(OnConfirmed, unless: Reason.WhilePending<TAnswer>);
    }

    protected override void OnShown()
    {
        came = ClickGuard.Now;
        if (Now is not { } now) return;

        UIHeroNewUtils.SetHeroItemData(sceneObject.Child("Root/LeftHeroItem/HeroItemNew"), now);
        UIHeroNewUtils.SetHeroItemData(sceneObject.Child("Root/RightHeroItem/HeroItemNew"), After);
        HeroUtils.SetHeroStarItem(sceneObject.Child("Root/TopStarBG/StarBG1"), now.StarLv);
        HeroUtils.SetHeroStarItem(sceneObject.Child("Root/TopStarBG/StarBG2"), After.StarLv);
        currentPower.Value = UIStringUtils.ExchangeValue(now.Power);
        newPower.Value = UIStringUtils.ExchangeValue(After.Power);
        HeroStatRows.Show(sceneObject.Child("Root/Content/Bottom"), now, After, withNames: true);
    }

    void OnConfirmed()
    {
        if (Now != null && came.AcceptsClicks) Agree();
    }
}
