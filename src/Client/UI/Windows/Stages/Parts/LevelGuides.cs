using Dizi.Game.Data;
using CurrencyGameData = Dizi.Game.Data.CurrencyGameData;
using HeroGameData = Dizi.Game.Data.HeroGameData;

namespace Dizi.UI;

public sealed partial class UILevel
{
    [PopupField("Root/Battle")] LevelGuides guides;
}

/// <summary>What the player is advised before a fight: to draw soldiers, to look into the camp, to merge, to place them otherwise.</summary>
public sealed class LevelGuides(SceneObject root) : LevelPart(root)
{
    const int DrawGuideStage = 2;
    const int ManyDraws = 10;

    /// <summary>Some are left over for anybody, since the best draw costs as much as four.</summary>
    const int SpareDraws = 5;

    const string LastAdviceKey = "DiziLastAdvice", SpareGoldKey = "DiziSpareGold";

    static readonly int[] mergeReminderStages = [10, 15, 20];

    readonly HashSet<int> guidedDrawCardIdList = [];
    bool areDue, advisesDraw, advisesCamp;

    /// <summary>The stage that was lost last; negative if the player was told then what makes him stronger, and not its answer.</summary>
    static int LastAdvice
    {
        get => GamePlayerPrefs.GetIntByRole(LastAdviceKey);
        set => GamePlayerPrefs.SetByRole(LastAdviceKey, value);
    }

    /// <summary>The answer to a stage and what makes stronger take turns. No place makes up for half an army that was never drawn.</summary>
    static bool IsAnswerNext => Math.Abs(LastAdvice) == Stage ? LastAdvice < 0 : !HasSpareGold;

    /// <summary>The player went into the last fight with gold for several more soldiers, and still has it.</summary>
    static bool HasSpareGold => GamePlayerPrefs.GetBoolByRole(SpareGoldKey) && CanDraw(SpareDraws);

    public override void OnPreparing() => areDue = true;

    public override void OnStarting()
    {
        areDue = false;
        GamePlayerPrefs.SetByRole(SpareGoldKey, CanDraw(SpareDraws));
    }

    /// <summary>They wait for a popup that still covers the board.</summary>
    public override void OnUpdate(float deltaTime)
    {
        if (!areDue || !rootObj.Active || PopupManager.I.AnyPopup) return;

        areDue = false;
        if (!IsSpecial) StartStageGuides();
        AdviseAfterLoss();

        // One hand points at a time.
        if (!IsSpecial && mergeReminderStages.Contains(Stage) && !UIGuid.HaveWakeGuid()) Window.MergeGuide.ShowGuideLineSoliderSynthesis();
    }

    protected override void OnShown()
    {
        advisesDraw = GameLevelMgr.I.showCardTip;
        advisesCamp = GameLevelMgr.I.showCampTip;
        GameLevelMgr.I.showCardTip = GameLevelMgr.I.showCampTip = false;
    }

    protected override void OnHidden() => areDue = false;

    void StartStageGuides()
    {
        TryTriggerGuideLevelDrawCard();
        TryTriggerOptionalGuideLevelDrawCard();
        Window.MergeGuide.TryTriggerGuideFormationArmySoliderSynthesis();
    }

    void AdviseAfterLoss()
    {
        if (advisesCamp && !advisesDraw && !UIGuid.HaveWakeGuid())
        {
            bool isAnswered = !IsSpecial && IsAnswerNext && FormationGameData.I.HasChoiceOfPlaces && Window.PlacingGuide.Advise();
            if (!IsSpecial) LastAdvice = isAnswered ? Stage : -Stage;
            if (!isAnswered) AdviseStrength();
        }

        if (advisesDraw && rootObj.Child("DrawCard").Active && !UIGuid.HaveWakeGuid())
            UIGuid.StartGuid(
                new() { guidItems = [new() { UIName = nameof(UILevel), UIItem = "Root/Battle/DrawCard", HideBGMask = true }] }, true);
    }

    /// <summary>More people, or stronger ones.</summary>
    void AdviseStrength()
    {
        if (!IsSpecial && !HasSpareGold && GameLevelMgr.I.CheckHaveHeroCanPutOnTeam())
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
