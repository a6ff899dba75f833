/*
 * Fills the captions, currencies, loot counter, shortcut buttons and era bar around the board.
 * BindPanels wires the fixed buttons once at load, and RefreshPanels redraws the preparation view.
 * Between those, events call single pieces such as RefreshRssInfo or SetCampTieBtn, and LateUpdate
 * polls the tavern's red dot. Much of it depends on isSpecial, which must be set before
 * RefreshPanels runs.
 */
using Dizi.Game.Sprite.Fight;
using Dizi.Game.Data;
using Guide;
using UI.Utils;
using SpecialLevelGameData = Game.Data.SpecialLevelGameData;
using TaskGameData = Game.Data.TaskGameData;

namespace Dizi.UI;

// What stands around the board and only informs, or leads elsewhere.
public sealed partial class UILevel
{
    const float GoldPerSecond = 100, LongestCount = .7f, CoinPulse = 1.5f;
    const int LastTavernTipsEra = 10, StageQuest = 101, EraNodes = 6;

    [PopupField("Root/Battle/Confirm/Level")] Text levelText;
    [PopupField("Root/Battle/Confirm/Level_tips")] Text levelLimitText;
    [PopupField("Root/Battle/GateLevel")] Text specialLevelProgress;
    [PopupField("Root/BattleIn/Level/LevelText")] Text topLevelText;
    [PopupField("Root/BattleIn/Level/SelfCount/Text")] Text selfCountText;
    [PopupField("Root/BattleIn/Level/EnemyCount/Text")] Text enemyCountText;
    [PopupField("Root/BattleIn/Level/Coin/Icon")] Transform gold;
    [PopupField("Root/BattleIn/Level/Coin/Count")] Text goldText;
    [PopupField("Root/TopResource/Coin/Layout/Text")] Text rssCoinText;
    [PopupField("Root/TopResource/Diamond/Layout/Text")] Text rssDiamondText;
    [PopupField("Root/Battle/Tavern_button")] SceneObject tavernBtn;
    [PopupField("Root/Battle/Tavern_button/Tips_di")] SceneObject tavernBtnTips;
    [PopupField("Root/Battle/Tavern_button/Tips_di/txt")] Text tavernBtnTipsTx;
    [PopupField("Root/Battle/Tavern_button/Red_node")] SceneObject redIconTavern;
    [PopupField("Root/Battle/button_group/BtnCampTie")] SceneObject campTieBtn;
    [PopupField("Root/Battle/button_group/BtnCampTie/Red")] SceneObject campTieRed;
    [PopupField("Root/Battle/button_group/New_hero")] SceneObject campTieHeroBtn;
    [PopupField("Root/Battle/button_group/New_hero/sp_hero")] SceneObject campTieHeroEventBtn;
    [PopupField("Root/Battle/button_group/New_hero/HeroFlag")] SceneObject campTieHeroRed;
    [PopupField("Root/Battle/button_group/New_hero/slider")] SceneObject campTieHeroNode;
    [PopupField("Root/Battle/button_group/New_troop")] SceneObject rootNewArmy;
    [PopupField("Root/Battle/Slider")] Slider rootEraTask;

    /// <summary>
    /// The amount now on screen, not the amount owned. ShowLoot keeps it in step, so a count that
    /// is cut short goes on from the number the player last saw.
    /// </summary>
    int shownLoot;
    /// <summary>
    /// Seconds until the next look at the tavern's red dot. It starts at 0, so the first frame with
    /// a visible button checks at once.
    /// </summary>
    float countTime;

    /// <summary>An enemy hero leads this stage, and it wasn't won before.</summary>
    static bool AwaitsLeader => CH<CLevel>.I(LevelGameData.I.CurrGameLevel)?.AwardKind is AwardKind.Hero or AwardKind.Boss;

    /// <summary>
    /// Gives 0 when there is no era task. That still passes the tavern limit of 10, while the era
    /// bar hides unless a goal carries chapter 0.
    /// </summary>
    static int Era => TaskGameData.I.EraTaskData?.curID ?? 0;
    static CampTiesMgr Ties => CampTiesMgr.I;

    void BindPanels()
    {
        topResourceObj.Child("Coin/Add").OnClick(() => ItemStoreMgr.I.OpenGetAssetPop(GameCurrencyEnum.CURRENCY_GOLD));
        topResourceObj.Child("Diamond/Add").OnClick(() => ItemStoreMgr.I.OpenGetAssetPop(GameCurrencyEnum.CURRENCY_DIAMOND));
        tavernBtn.OnClick(() =>
            PopupManager.I.ShowLayer<UIHero_Upgrade_RecruitHero>(new UIHero_Upgrade_RecruitHeroData { isGoToHero = false }));
        campTieBtn.OnClick(OpenCampTies);
        campTieHeroEventBtn.OnClick(OpenCampTiesReward);
    }

    void RefreshPanels()
    {
        tavernBtn.Active = MenuOepnUtils.CheckFuncOpenState("City_Tavern");
        tavernBtnTips.Active = AwaitsLeader && Era <= LastTavernTipsEra;
        UpdateTavernBtnTips();
        UpdateLevelInfo();
        RefreshRssInfo();
        SetCampTieBtn();
        RefreshNewArmyShow();
        RefreshEraTaskProgress();
    }

    void UpdateLevelInfo()
    {
        var special = SpecialLevelGameData.I;
        // The city level holds back ordinary stages alone. When barred, the caption on the start
        // button gives way to the limit text, so that one of the two is empty; the caption at the
        // top stays in both cases.
        bool isBarred = !isSpecial && SceneBattleManager.IsCityTooLow;
        string caption = LocalizationMgr.Format("ui_level_btn_battle", isSpecial ? special.CurrLevel : Stage);
        topLevelText.Value = caption;
        levelText.Value = isBarred ? "" : caption;
        levelLimitText.Value = isBarred ? LocalizationMgr.Format("MainCity_Limit_Level_desc_03", SceneBattleManager.NeededCityLevel) : "";
        specialLevelProgress.Value = isSpecial ? $"{caption}/{special.CurrChapterMaxLevel}" : "";
    }

    void UpdateSelfSpriteCount() => selfCountText.Value = $"{GameLevelMgr.I.playerArmy.AliveSpriteCount}";

    void UpdateEnemySpriteCount(bool countUp)
    {
        enemyCountText.Value = $"{Level.AliveSpriteCount}";
        // An older count would go on writing its own numbers over the new one, and a pulse stopped
        // halfway would leave the coin enlarged. Hence both tweens are killed and the scale is put
        // back first.
        Tween.KillAll(goldText);
        Tween.KillAll(gold);
        gold.LocalScale = Vector3.One;
        int from = shownLoot, to = CurrencyGameData.I.levelGold;
        // A total that has not grown, as when loot starts again from 0, is written at once instead
        // of counting backwards.
        if (!countUp || to <= from)
        {
            ShowLoot(to);
            return;
        }

        // A gain of 30 takes 0.3 seconds; from 70 upwards the time stays at 0.7 however large the
        // gain.
        float seconds = Math.Min((to - from) / GoldPerSecond, LongestCount);
        Tween.Run(goldText, seconds, time => ShowLoot((int)float.Lerp(from, to, time)));
        // Two passes of half the time each, out and back, so the coin is at its normal size when
        // the count ends.
        Tween.Scale(gold, new(CoinPulse, CoinPulse, 1), seconds / 2).Repeat(2, back: true);
    }

    /// <summary>
    /// The assignment inside the text also records the amount from which the next count starts.
    /// </summary>
    void ShowLoot(int gold) => goldText.Value = $"{shownLoot = gold}";

    void RefreshRssInfo()
    {
        rssCoinText.Value = PlayerAssetsMgr.I.GetShortVMCount(ConfigID.VM_Gold);
        rssDiamondText.Value = PlayerAssetsMgr.I.GetShortVMCount(ConfigID.VM_Diamond);
        uiFormationDrawCard.ShowDrawCard();
    }

    void UpdateTavernBtnTips() =>
        tavernBtnTipsTx.Value = LocalizationMgr.Format("Golden_hero_gain_Guarantee2", LPlayer.I.NextStarTimes);

    void UpdateTavernRedIcon(float deltaTime)
    {
        // The clock runs down while the button is visible; a hidden button skips both the
        // subtraction and the check.
        if (!tavernBtn.IsActiveInScene || (countTime -= deltaTime) > 0) return;

        // One check a second is enough for a dot and spares CityNews a call in each frame.
        countTime = 1;
        redIconTavern.Active = CityNews.InTavern();
    }

    /// <summary>The hero that the ties promise comes first; once it is claimed, the ties themselves take its place.</summary>
    void SetCampTieBtn()
    {
        // At most one of the two buttons shows. After the claim the ties need a further unlock, so
        // for a while neither may be there. The reward events call this too, which makes the swap
        // happen while the screen is open.
        bool isOpen = Ties.CampTieHeroReceiveAck() && MenuOepnUtils.CheckFuncOpenState("Unlock_Mercenary_award");
        campTieHeroBtn.Active = isOpen && !Ties.CampTieHeroClaimed();
        campTieBtn.Active = isOpen && Ties.CampTieHeroClaimed() && MenuOepnUtils.CheckFuncOpenState("Unlock_Mercenary_Fetters");
        if (campTieBtn.Active) SetCampTieRed();
        if (campTieHeroBtn.Active) SetCampTieHeroRed();
        // A guide needs a button that is really visible, with no popup over it. Which guide is
        // triggered depends on whether the hero can already be claimed.
        if (campTieHeroBtn.IsActiveInScene && !PopupManager.I.AnyPopup)
            GuideConfig.DoTriigerGuide(
                Ties.CanHeroClaim() ? TriggerGuideEnum.OnCampTiesRewardFinish : TriggerGuideEnum.OnCampTiesRewardOpen, 0);
    }

    void SetCampTieHeroRed()
    {
        Ties.GetRewaedProgress_Fix(out var keys, out var progress);
        // An entry must hold exactly two numbers, done and goal: 3 of 5 leaves the node dark, 5 of
        // 5 lights it, and an entry of another length leaves it dark.
        UIHelper.FillList(campTieHeroNode, keys.Count, func: (index, node, _) =>
            node.Child("activated").Active = progress[keys[index]] is [var done, var goal] && done >= goal);
        campTieHeroRed.Active = Ties.ShowRewardRed();
        if (CH<CR8Hero>.I(Ties.GetRewardHero()) is { } hero)
            UIHelper.SetImage(campTieHeroEventBtn.Get<Image>("Img"), hero.Icon1, "NewItem");
    }

    void SetCampTieRed() => campTieRed.Active = Ties.CheckHasNew();

    void HideCampTieRed() => campTieRed.Active = false;

    void HideCampTieHeroRed()
    {
        Ties.ClearRedFlag();
        // Asked again after clearing, because the dot may have a reason besides the flag, such as
        // a reward still waiting.
        campTieHeroRed.Active = Ties.ShowRewardRed();
    }

    void OpenCampTies()
    {
        HideCampTieRed();
        PopupManager.I.ShowDialog<UICampTies>();
    }

    void OpenCampTiesReward()
    {
        HideCampTieHeroRed();
        PopupManager.I.ShowPanel<UICampTiesRewardPop>(new TiesRewardData { HeroID = Ties.GetRewardHero() });
    }

    void RefreshNewArmyShow()
    {
        // The setting is a flat list of stage and army in turn. With 5, 2001, 9, 3001, stage 9
        // finds army 3001. A stage that isn't listed looks up 0, and the button hides when no army
        // is found.
        var army = isSpecial ? null : CH<CArmy>.I(MetaConfig.New_Army_Show.Chunk(2).FirstOrDefault(pair => pair[0] == Stage)?[1] ?? 0);
        rootNewArmy.Active = army != null;
        if (army == null) return;

        var button = rootNewArmy.Child("soldier_button");
        UICmpTools.SetSoldierPicture(button.Get<Image>("soldier"), army.Picture);
        // Each refresh lights the dot again; the click below puts it out until then.
        button.Child("Red").Active = true;
        button.OnClick(() =>
        {
            button.Child("Red").Active = false;
            WndMgr.Show<UILevelSoliderInfo>(new UILevelSoliderInfoData { ArmyId = army.Id });
        });
    }

    /// <summary>
    /// Shows how far the player is between the goal of the era before and the goal of this one. It
    /// relies on the goals standing in the table by rising Count, since the entry before gives the
    /// start.
    /// </summary>
    void RefreshEraTaskProgress()
    {
        var quests = TableSet.Current.All<CChapterQuest>();
        var goals = quests.Where(quest => quest.QuestType == StageQuest).ToList();
        int index = goals.FindIndex(goal => goal.ChapterID == Era), reached = LevelGameData.I.CurrGameLevel;
        var bar = rootEraTask.SceneObject;
        // The bar needs a goal for the current era, and a stage beyond the very first quest in the
        // whole table, not just the first stage goal.
        bar.Active = !isSpecial && index >= 0 && reached > quests[0].Count;
        if (!bar.Active) return;

        int first = index == 0 ? 0 : (int)goals[index - 1].Count, last = (int)goals[index].Count;
        // With goals at 20 and 40 and stage 30 reached, the bar stands at 0.5.
        rootEraTask.Value = (float)(reached - first) / (last - first);
        for (int k = 0; k < EraNodes; k++)
        {
            // Multiplying before dividing spreads the rounding, so the last node lands exactly on
            // the goal. From 0 to 12 the nodes are 0, 2, 4, 7, 9 and 12.
            int stage = first + k * (last - first) / (EraNodes - 1);
            var node = new LevelPointItem(bar.Child($"Group_node/node{k + 1}"));
            node.SetLevel(stage);
            // A node lights once its stage is passed; standing on it isn't enough.
            node.SetActive(stage < reached);
        }

        var era = TableSet.Current.Get<CChapterReward>(Era);
        var goal = bar.Child($"Group_node/node{EraNodes}");
        // The building is hidden when the next era has the same icon. After the last era there is
        // none to compare, and it shows.
        goal.Child("bg").Active = CH<CChapterReward>.I(Era + 1)?.Icon != era.Icon;
        UIHelper.SetImage(goal.Get<Image>("bg/build"), era.Icon, "EraCastle");
        goal.Get<Text>("sp_des_di/txt").Value = LocalizationMgr.Format("Boss_Tips_Show_7", CChapterReward.EraName(Era), last);
    }
}
