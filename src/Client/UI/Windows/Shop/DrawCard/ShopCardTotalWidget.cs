namespace UI;

/// <summary>A reward of a draw: the card that flies out of the chest, and a panel below it that describes the reward.</summary>
public sealed class ShopCardTotalWidget(SceneObject root) : UIWidgetBase(root)
{
    [PopupField("Icon")] AnimItemNewWidget iconWidget;
    [PopupField("SkillCard")] ShopCardWidget itemCardWidget;
    [PopupField("GoldCard")] ShopCardWidget moneyCardWidget;
    [PopupField("HeroCard")] ShopCardWidget heroCardWidget;

    TypIDVal reward = new();

    bool IsMoney => reward.typ is AssetType.Vm or AssetType.Rss;

    /// <summary>Panel for an item. Items that represent a hero use the heroes' panel.</summary>
    ShopCardWidget ItemSheet => TreasureMgr.I.IsHeroCard(reward.ID) ? heroCardWidget : itemCardWidget;

    public static void PlayAudio(string type)
    {
        int sound = type switch
        {
            AssetType.Item => AudioConst.BGSOUND_UI_ITEM,
            AssetType.Vm or AssetType.Rss => AudioConst.BGSOUND_UI_COIN,
            _ => AudioConst.BGSOUND_UI_HERO,
        };
        GameAudio.PlayAudioInQ5R8(sound);
    }

    /// <summary>Prepares the next reward. Its card is face down, without rays or description.</summary>
    public void SetData(TypIDVal next)
    {
        Clear();
        reward = next;
        rootObj.Active = true;
        iconWidget.SetData(reward, needTips: false, needCount: reward.typ != ConfigID.soldierTyp);
        if (IsMoney && reward.ID != ConfigID.VM_Gold) iconWidget.SetCount($"{reward.val}");
        iconWidget.SetEffVisible(0);
        SetSideIcon();
        SetCardVisible(false);
    }

    /// <summary>Starts the card's flight, or moves it to the end immediately.</summary>
    public void PlayerCardAnim(bool isEnd)
    {
        if (isEnd)
            iconWidget.PlayerAnimEnd();
        else
            iconWidget.PlayAnim();
    }

    /// <summary>Shows the card's front, with a sound for the type of reward, or its back.</summary>
    public void SetCardVisible(bool visible)
    {
        if (visible && !iconWidget.IsFaceUp) PlayAudio(reward.typ);
        iconWidget.IsFaceUp = visible;
    }

    /// <summary>Shows the rays of a quality.</summary>
    public void SetCardEff(int quality) => iconWidget.SetEffVisible(reward.typ == AssetType.Vm ? 0 : quality);

    /// <summary>Shows the panel for the type of reward.</summary>
    /// <param name="isAnim">Whether the bar counts up from the previous amount.</param>
    public void SetCardData(bool isAnim)
    {
        if (IsMoney)
            moneyCardWidget.SetMoneyData(reward, isAnim);
        else if (reward.typ == ConfigID.soldierTyp)
            heroCardWidget.SetSoldierData(reward.ID);
        else if (reward.typ == AssetType.HeroReward)
            heroCardWidget.SetHeroData(reward.ID);
        else if (reward.typ == AssetType.Item)
            ItemSheet.SetItemData(reward, isAnim);
    }

    /// <summary>Hides the card and its panel.</summary>
    public override void Clear()
    {
        itemCardWidget.Clear();
        moneyCardWidget.Clear();
        heroCardWidget.Clear();
        rootObj.Active = false;
    }

    void SetSideIcon()
    {
        int quality = IsMoney ? 1 : RewardLook.Of(reward.typ, reward.ID).Quality;
        if (reward.typ == ConfigID.soldierTyp)
            iconWidget.SetSoldierCardRarityBg(quality);
        else
            iconWidget.SetCardSideData(UIHelper.GetDisplayKeyByQuality(quality, UIHelper.QualityImgSourceEnum.ShopDrawCard));
    }
}
