namespace UI;

/// <summary>One reward of a draw: the card that flies out of the chest, and under it the sheet that says what it is.</summary>
public sealed class ShopCardTotalWidget(SceneObject root) : UIWidgetBase(root)
{
    [PopupField("Icon")] AnimItemNewWidget iconWidget;
    [PopupField("SkillCard")] ShopCardWidget itemCardWidget;
    [PopupField("GoldCard")] ShopCardWidget moneyCardWidget;
    [PopupField("HeroCard")] ShopCardWidget heroCardWidget;

    TypIDVal reward = new();

    bool IsMoney => reward.typ is AssetType.Vm or AssetType.Rss;

    /// <summary>An item that stands for a hero has the sheet of the heroes.</summary>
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

    /// <summary>Takes the next reward: its card lies face down, without rays or sheet.</summary>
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

    /// <summary>Starts the card's flight, or puts it where that ends.</summary>
    public void PlayerCardAnim(bool isEnd)
    {
        if (isEnd)
            iconWidget.PlayerAnimEnd();
        else
            iconWidget.PlayAnim();
    }

    /// <summary>Turns up the card's face, which sounds like what it shows, or its back.</summary>
    public void SetCardVisible(bool visible)
    {
        if (visible && !iconWidget.IsFaceUp) PlayAudio(reward.typ);
        iconWidget.IsFaceUp = visible;
    }

    /// <summary>Shows the rays of a quality. A currency has none.</summary>
    public void SetCardEff(int quality) => iconWidget.SetEffVisible(reward.typ == AssetType.Vm ? 0 : quality);

    /// <summary>Shows the sheet for the kind of reward.</summary>
    /// <param name="isAnim">Lets the bar run up from what the player had before.</param>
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

    /// <summary>Hides the card and its sheet.</summary>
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
