using Dizi.Game.Data;
using Dizi.Game.Sprite.Fight;
using CurrencyGameData = Dizi.Game.Data.CurrencyGameData;
using HeroGameData = Dizi.Game.Data.HeroGameData;

namespace Dizi.UI;

public sealed partial class UILevel
{
    [PopupField("Root/Battle")] LevelGuides guides;
}

/// <summary>What the player is advised before a fight: to draw soldiers, to look into the camp, to merge, to place them.</summary>
public sealed class LevelGuides(SceneObject root) : LevelPart(root)
{
    const int DrawGuideStage = 2;
    const int ManyDraws = 10;

    /// <summary>Some are left over for anybody, since the best draw costs as much as four.</summary>
    const int SpareDraws = 5;

    /// <summary>The stage whose answer the player has read since his last fight, and the one whose answer he had read before it.</summary>
    const string ToldStageKey = "DiziAnsweredStage", TriedStageKey = "DiziTriedStage";

    const string SpareGoldKey = "DiziSpareGold";

    static readonly int[] mergeReminderStages = [10, 15, 20];

    readonly HashSet<int> guidedDrawCardIdList = [];
    bool areDue, advisesDraw;

    /// <summary>The player knew the answer to this stage when he last fought.</summary>
    static bool HasTriedAnswer => GamePlayerPrefs.GetIntByRole(TriedStageKey) == Stage;

    /// <summary>The player went into the last fight with gold for several more soldiers, and still has it.</summary>
    static bool HasSpareGold => GamePlayerPrefs.GetBoolByRole(SpareGoldKey) && CanDraw(SpareDraws);

    public override void OnPreparing() => areDue = true;

    public override void OnStarting()
    {
        areDue = false;
        GamePlayerPrefs.SetByRole(TriedStageKey, GamePlayerPrefs.GetIntByRole(ToldStageKey));
        GamePlayerPrefs.SetByRole(ToldStageKey, 0);
        GamePlayerPrefs.SetByRole(SpareGoldKey, CanDraw(SpareDraws));
    }

    /// <summary>They wait for a popup that still covers the board.</summary>
    public override void OnUpdate(float deltaTime)
    {
        if (!areDue || !rootObj.Active || PopupManager.I.AnyPopup) return;

        areDue = false;
        if (!IsSpecial) TryTriggerGuideLevelDrawCard();
        AdviseAfterLoss();
        if (IsSpecial) return;

        // One hand points at a time.
        TryTriggerOptionalGuideLevelDrawCard();
        Window.MergeGuide.TryTriggerGuideFormationArmySoliderSynthesis();
        if (mergeReminderStages.Contains(Stage) && !UIGuid.HaveWakeGuid()) Window.MergeGuide.ShowGuideLineSoliderSynthesis();
    }

    protected override void OnShown()
    {
        advisesDraw = GameLevelMgr.I.showCardTip;
        GameLevelMgr.I.showCardTip = false;
    }

    protected override void OnHidden() => areDue = false;

    void AdviseAfterLoss()
    {
        var fight = IsSpecial ? BattleType.SPECIAL_LEVEL : BattleType.LEVEL;
        if (!advisesDraw && !UIGuid.HaveWakeGuid() && GameLevelMgr.I.TakeAdvice(fight))
        {
            // The answer to a stage, and what makes stronger, take turns.
            bool isAnswered = !HasTriedAnswer && FormationGameData.I.HasChoiceOfPlaces && Window.PlacingGuide.Advise();
            if (isAnswered)
                GamePlayerPrefs.SetByRole(ToldStageKey, Stage);
            else
                AdviseStrength();

            // No place makes up for half an army that was never drawn.
            Window.DrawCard.Advise(isAnswered && HasSpareGold ? "Guide_level_draw_again" : "");
        }

        if (advisesDraw && rootObj.Child("DrawCard").Active && !UIGuid.HaveWakeGuid())
            UIGuid.StartGuid(
                new() { guidItems = [new() { UIName = nameof(UILevel), UIItem = "Root/Battle/DrawCard", HideBGMask = true }] }, true);
    }

    /// <summary>More people, or stronger ones. Those who wait in the camp cost nothing.</summary>
    void AdviseStrength()
    {
        if (FormationGameData.I.IsMostInCamp)
            GuideConfig.DoTriigerGuide(TriggerGuideEnum.EnterLevel, "camp");
        else if (!IsSpecial && !HasSpareGold && GameLevelMgr.I.CheckHaveHeroCanPutOnTeam())
            GuideConfig.DoTriigerGuide(TriggerGuideEnum.EnterLevel, "heroes");
        else if (!IsSpecial && (HasSpareGold || CanDraw(ManyDraws)))
            GuideConfig.DoTriigerGuide(MetaConfig.Mercenary_Recruitment_Fte, noCheckSave: true);
        else if (FormationGameData.I.IsStrengthInCamp())
            GuideConfig.DoTriigerGuide(TriggerGuideEnum.EnterLevel, "camp");
        else
            Window.PlacingGuide.Advise();
    }

    static bool CanDraw(int times) => CurrencyGameData.I.ResGold >= times * HeroGameData.I.GetCurrDrawCost(1);

    static void TryTriggerGuideLevelDrawCard()
    {
        if (Stage != DrawGuideStage || GamePlayerPrefs.GetBoolByRole(UIFormationDrawCard.PrefKeyDrawCard)) return;

        BILog.UserFte("UILevel.DrawCardGuide", "UILevel");
        GuideConfig.DoTriigerGuide(TriggerGuideEnum.EnterLevel, Stage);
    }

    void TryTriggerOptionalGuideLevelDrawCard()
    {
        if (MetaConfig.Level_Recruit_Fte.Contains(Stage) && CanDraw(1) && !UIGuid.HaveWakeGuid() && guidedDrawCardIdList.Add(Stage))
            GuideConfig.DoTriigerGuide(MetaConfig.Mercenary_Recruitment_Fte, noCheckSave: true);
    }
}
