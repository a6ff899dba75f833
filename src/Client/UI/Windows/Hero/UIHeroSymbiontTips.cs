namespace UI;

public sealed class UIHeroSymbiontTipsData : PopupData
{
    /// <summary>Id of the symbiont.</summary>
    public long heroUniqueId = -1;
}

/// <summary>Looping animation that shows how a symbiont takes over a partner's stars, and loses them when separated.</summary>
[Popup("Hero/UIHeroSymbiontTips")]
public sealed class UIHeroSymbiontTips : HistoricPopupLayer
{
    const float Pause = 2, LongPause = 3;

    [PopupField("Root/LeftHeroItem/HeroItemNew")] SceneObject left;
    [PopupField("Root/RightHeroItem/HeroItemNew")] SceneObject right;
    [PopupField("Root/UI_suolian")] SceneObject chain;
    [PopupField("Root/UI_suolian_posui")] SceneObject brokenChain;
    [PopupField("Root/LeftHeroItem/UI_suolian_kuangti")] SceneObject frameEffect;

    Tween? loop;

    public override int PanelId { get; set; } = 57;
    public override EPopPanelType PopPanelType { get; set; } = EPopPanelType.Mask;
    public override bool PopBackEnabled => true;

    static Game.Data.HeroGameData Heroes => HeroGameData.I;

    static HeroData Partner => Heroes.GetHeroByCfgId((int)MetaConfig.Hero_Symbiosis_Avatar);

    HeroData? Symbiont => Heroes.GetHeroById(((UIHeroSymbiontTipsData)Data!).heroUniqueId);

    protected override void OnLoad() =>
        sceneObject.Child("Root/HelpBtn").OnClick(() => UIActivityRules.Explain("MAIL_mail_pop_up_title", "Hero_Symbiosis_Tips2"));

    protected override void OnShown()
    {
        sceneObject.Get<Text>("Root/NameText").Value = Symbiont?.Name ?? "";
        UIHeroNewUtils.SetHeroItemData(right, Partner, UIHeroNewUtils.LevelText(1));
        PlayLoop();
    }

    protected override void OnHidden() => loop?.Kill();

    void PlayLoop()
    {
        ShowChain(isWhole: true);
        ShowSeparated();
        frameEffect.Active = true;
        loop?.Kill();
        loop = Tween.Chain(
            Tween.Pause(Pause).OnEnd(ShowBorrowedStars),
            Tween.Pause(Pause).OnEnd(() => ShowChain(isWhole: false)),
            Tween.Pause(LongPause).OnEnd(ShowSeparated),
            Tween.Pause(Pause)).OnEnd(PlayLoop);
    }

    void ShowChain(bool isWhole)
    {
        chain.Active = isWhole;
        brokenChain.Active = !isWhole;
    }

    void ShowSeparated() => UIHeroNewUtils.SetHeroItemData(left, Symbiont, UIHeroNewUtils.LevelText(1));

    /// <summary>Shows the partner's frame and stars around the symbiont's portrait.</summary>
    void ShowBorrowedStars()
    {
        frameEffect.Active = false;
        if (Symbiont?.HeroCfg is not { } row) return;

        var card = UIHeroNewUtils.GetHeroItem(left);
        card.SetData(Partner, UIHeroNewUtils.LevelText(1));
        card.SetIcon(row.Icon1);
        card.SetAbilityIcon(row.SoldiersType);
        card.SetLetter(row.HeroLetter);
    }
}
