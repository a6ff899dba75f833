namespace UI;

public sealed class UIHeroLvBackData : PopupData
{
    public long tarHeroId;
}

/// <summary>Resets a hero to level 1 for a fee, and refunds the cost of the levels.</summary>
[Popup("MainCity/1401UI_hero_demotion")]
public sealed class UIHeroLvBack : HistoricPopup
{
    [PopupField("Root/BG/Content")] SceneObject content;

    public override EPopPanelType PopPanelType { get; set; } = EPopPanelType.Mask;
    public override bool PopBackEnabled => true;

    static long Price => MetaConfig.Hero_Level_Return_Resource[0].Val;

    HeroData? Hero => HeroGameData.I.GetHeroById(((UIHeroLvBackData)Data!).tarHeroId);

    protected override void OnLoad()
    {
        content.Child("Cancel").OnClick(() => Close());
        content.Child("Confirm").OnClick(Ask);
        var price = content.Get<Text>("Confirm/num");
        price.Value = $"{Price}";
        ShortageColor.Show(price, () => !PlayerAssetsMgr.I.HasDiamonds(Price));
    }

    protected override void OnShown()
    {
        if (Hero is not { } hero) return;

        UIHeroNewUtils.SetHeroItemData(content.Child("Group/hero1"), hero);
        UIHeroNewUtils.SetHeroItemData(content.Child("Group/hero2"), hero, UIHeroNewUtils.LevelText(1));

        var refund = hero.LevelRefund();
        UIHelper.FillSlots(
            UIHelper.NumberedNodes(content, "BG/Grid/item", 2), refund, (item, reward) => UIItemNewUtils.SetData(item, reward));
        content.Child("BG").Active = refund is not [];
        GuideConfig.DoTriigerGuide(TriggerGuideEnum.FirstEnterHeroLvBack, 0);
    }

    void Ask()
    {
        if (Hero is not { } hero) return;

        if (hero.isOutCityMarch())
        {
            FloatTips.FloatKey("Hero_Level_Back_Marching_Out");
            return;
        }

        string question = hero.isInLineUp() ? "Hero_Level_Back_Marching"
            : hero.isInGameChapterFormation() ? "Hero_Level_Back_Level"
            : "Hero_Level_Return_Tips";
        string text = LocalizationMgr.Format(question, Price);
        bool lendsItsLevel = hero.isInAltarTop5() && HeroGameData.I.AlterData.slotList.Exists(slot => slot.heroId > 0);
        if (lendsItsLevel) text = $"{LocalizationMgr.Get("Hero_Level_Back_Altar")}\n{text}";
        UIMsgBox.Ask(LocalizationMgr.Get("MAIL_mail_pop_up_title"), text, () => Reset(hero.HeroId));
    }

    void Reset(long heroId)
    {
        if (!PlayerAssetsMgr.I.HasDiamonds(Price))
        {
            HeroSupply.OfferDiamonds(Price);
            return;
        }

        Close();
        MessageMgr.SendOnce(new HeroRevertReq { heroID = heroId }, OnReset);
    }

    /// <summary>Shows the refund if the player has left the hero's page, which would otherwise show it.</summary>
    static void OnReset(HeroRevertAck answer)
    {
        if (answer.errCode != ErrCodeSuccess || UIHeroMainPop.ShownHeroId > 0) return;

        var refund = HeroGameData.I.GetHeroById(answer.hero.heroId)?.Before?.LevelRefund() ?? [];
        PopupManager.I.ShowPanel<UIGetRewardList>(new UIGetRewardListData { rewards = refund, flyAssets = false });
    }
}
