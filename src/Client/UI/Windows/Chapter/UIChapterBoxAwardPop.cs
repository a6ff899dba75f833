namespace UI;

/// <summary>Animates a stage's rewards, which fly to their places on the screen. Closes automatically.</summary>
[Popup("GameChapter/ui_reward_show")]
public sealed class UIChapterBoxAwardPop : HistoricPopup
{
    /// <summary>At this stage, the guide starts when this window has closed instead of when the main screen appears.</summary>
    internal const int LevelAfterFirstChest = 6;

    /// <summary>How long the window stays, in seconds.</summary>
    const float tickSecond = 2;

    /// <summary>Duration of a card's flight.</summary>
    const float CardSeconds = 1.2f;

    /// <summary>Delay between two cards, in seconds.</summary>
    const float CardInterval = .2f;

    [PopupField("Root/Coin")] SceneObject gold;
    [PopupField("Root/Diamond")] SceneObject diamonds;
    [PopupField("Root/HeroChest")] SceneObject chest;
    [PopupField("Root/HeroChest/bg/redPoint")] RedWidget heroChestRedWidget;
    [PopupField("Root/Hero")] Transform heroes;
    [PopupField("Root/mid_icon")] Transform start;
    [PopupField("Root/Cards")] SceneObject cards;

    Tween? closing;

    public override PopupOverlayType OverlayType => PopupOverlayType.None;

    protected override void OnShown()
    {
        // The main screen has its own counters, and rewards only fly while it is visible.
        bool isOverHud = WndMgr.IsUIShow<UIMainPopup>();
        gold.Active = !isOverHud;
        diamonds.Active = !isOverHud;
        chest.Active = false;
        ShowCounts();

        FlyAwards(isOverHud && Data is UIChapterAwardData data ? data.levelCfg.Award : []);

        closing?.Kill();
        closing = Tween.Pause(tickSecond).OnEnd(Finish);
    }

    protected override void OnHidden()
    {
        closing?.Kill();
        (Data as UIChapterAwardData)?.CallBack();
    }

    /// <summary>Soldiers and heroes fly as cards, items and currencies as icons.</summary>
    void FlyAwards(List<CValTypId_isi> awards)
    {
        var troops = awards.FindAll(award => award.Typ is ConfigID.soldierTyp or AssetType.HeroReward);
        UIHelper.FillList(cards, troops.Count, (card, i) => FlyCard(card, troops[i], i * CardInterval));
        if (WndMgr.GetProxy<UIObjectFly>() is { } flights)
        {
            foreach (var award in awards) Fly(flights, award);
        }
    }

    void ShowCounts()
    {
        var assets = PlayerAssetsMgr.I;
        gold.Get<Text>("Layout/Text").Value = UIStringUtils.ExchangeValue(assets.GetVMCount(Cfg.CfgConst.GoldId));
        diamonds.Get<Text>("Layout/Text").Value = UIStringUtils.ExchangeValue(assets.GetVMCount(Cfg.CfgConst.DiamondId));
        heroChestRedWidget.SetData(assets.TimedChests);
    }

    void Fly(UIObjectFly flights, CValTypId_isi reward)
    {
        if (reward.Typ == AssetType.Item)
        {
            var place = TargetOf(CH<CItem>.I(reward.Id));
            if (place == chest.Transform) chest.Active = true;
            flights.FlyItemEffect(new ItemData(reward.Id, reward.Val), start, place);
        }
        else if (reward.Typ is AssetType.Rss or AssetType.Vm)
        {
            flights.FlyCurrency(reward.Id, reward.Val, start);
        }
    }

    /// <summary>Target of an item's flight; null for the bag.</summary>
    Transform? TargetOf(CItem? item) => item?.Class switch
    {
        "item_LimitedTreasureSoldier" or "item_LimitedTreasureHero" => chest.Transform,
        "item_hero" or "item_equip" => heroes,
        _ => null,
    };

    void FlyCard(SceneObject card, CValTypId_isi reward, float delay)
    {
        UIItemNewUtils.SetData(card, new TypIDVal { typ = reward.Typ, ID = reward.Id, val = 1 }, needCount: false);
        Tween.KillAll(card.Transform);
        card.Transform.Position = start.Position;
        card.Transform.LocalScale = Vector3.One;
        Tween.Scale(card.Transform, new(.3f), CardSeconds).Ease(Ease.InQuad).Delay(delay);
        Tween.Move(card.Transform, heroes.Position, CardSeconds).Ease(Ease.InQuad).Delay(delay);
    }

    void Finish()
    {
        Close();
        if (LevelGameData.I.CurrGameLevel == LevelAfterFirstChest)
            GuideConfig.DoTriigerGuide(TriggerGuideEnum.EnterMainUI, LevelAfterFirstChest);
    }
}
