using Dizi.Game.Data;
using Dizi.Game.Sprite.Fight;

namespace Dizi.UI;

public sealed partial class UILevel
{
    [PopupField("Root/Battle")] internal LevelGuides Guides;
}

/// <summary>What the player is advised before a fight: to draw soldiers, to look into the camp, to merge, to place them.</summary>
public sealed class LevelGuides(SceneObject root) : LevelPart(root)
{
    const int DrawGuideStage = 2, HeroesGuideStage = 6;

    /// <summary>The stage whose answer the player has read since his last fight, and the one whose answer he had read before it.</summary>
    const string ToldStageKey = "DiziAnsweredStage", TriedStageKey = "DiziTriedStage";

    /// <summary>The stage whose answer he has read, but fought without moving anybody as it says.</summary>
    const string IgnoredStageKey = "DiziIgnoredStage";

    static readonly int[] mergeReminderStages = [10, 15, 20];

    /// <summary>The guide to the button that draws soldiers.</summary>
    public const string DrawWay = "advice";

    readonly HashSet<int> guidedDrawCardIdList = [];

    /// <summary>What would make the player stronger, as far as he has read it at this stage.</summary>
    readonly HashSet<string> told = [];
    int toldStage;

    /// <summary>The player has come from a result to draw. He reads the other advice when he has.</summary>
    bool advisesDraw;

    /// <summary>All whom he has drawn are in place. The lottery may still offer the others of a lucky draw.</summary>
    bool hasDrawn;
    bool areDue;

    /// <summary>When the last fight began, others should have stood in front. The result says so first.</summary>
    public bool ArePlacesFirst { get; private set; }

    /// <summary>The player had done what the answer to this stage says when he last fought, or had read it twice.</summary>
    static bool HasTriedAnswer => GamePlayerPrefs.GetIntByRole(TriedStageKey) == Stage;

    /// <summary>While half of an army waits to merge no place helps the others.</summary>
    bool DoPlacesHelp =>
        !HasTriedAnswer && FormationGameData.I is { HasChoiceOfPlaces: true, IsMostIdle: false } && Window.PlacingGuide.HasMoves;

    /// <summary>Not even one soldier can be drawn, but gold waits by the road.</summary>
    bool LacksGold => !IsSpecial && FormationGameData.I.HasRoom && !DrawAdvice.CanDraw(1)
        && MenuOepnUtils.CheckFuncOpenState("Unlock_Chest_Show");

    public override void OnPreparing() => areDue = true;

    public override void OnStarting()
    {
        areDue = hasDrawn = false;
        NoteAnswer();
        ArePlacesFirst = DoPlacesHelp;
        DrawAdvice.NoteGold();
    }

    /// <summary>They wait for a popup that still covers the board.</summary>
    public override void OnUpdate(float deltaTime)
    {
        if (!rootObj.Active || PopupManager.I.AnyPopup) return;

        if (hasDrawn && !WndMgr.IsUIShow<UILotteryPopNew>())
        {
            TakeAdvice();
            advisesDraw = hasDrawn = false;
        }
        if (!areDue) return;

        areDue = false;
        if (!IsSpecial) TryTriggerGuideLevelDrawCard();
        AdviseAfterLoss();
        Window.PlacingGuide.GoOn();
        if (IsSpecial) return;

        // One hand points at a time.
        ShowFirstHeroes();
        TryTriggerOptionalGuideLevelDrawCard();
        Window.MergeGuide.TryTriggerGuideFormationArmySoliderSynthesis();
        if (mergeReminderStages.Contains(Stage) && !UIGuid.HaveWakeGuid()) Window.MergeGuide.ShowGuideLineSoliderSynthesis();
    }

    protected override void OnShown()
    {
        advisesDraw = GameLevelMgr.I.showCardTip;
        GameLevelMgr.I.showCardTip = false;
    }

    protected override void OnHidden() => areDue = hasDrawn = false;

    public void OnDrawnLanded() => hasDrawn = advisesDraw;

    /// <summary>Who has ignored the answer reads it once more after the next loss: nothing else helps as much.</summary>
    void NoteAnswer()
    {
        int told = GamePlayerPrefs.GetIntByRole(ToldStageKey);
        bool isIgnored = !Window.PlacingGuide.IsFollowed && GamePlayerPrefs.GetIntByRole(IgnoredStageKey) != told;
        GamePlayerPrefs.SetByRole(TriedStageKey, isIgnored ? 0 : told);
        GamePlayerPrefs.SetByRole(IgnoredStageKey, isIgnored ? told : 0);
        GamePlayerPrefs.SetByRole(ToldStageKey, 0);
    }

    void AdviseAfterLoss()
    {
        if (!advisesDraw)
            TakeAdvice();
        else if (FormationGameData.I.MergesComeFirst)
            Window.Hand.Point("camp");
        else if (rootObj.Child("DrawCard").Active && !UIGuid.HaveWakeGuid())
            UIGuid.StartGuid(
                new() { guidItems = [new() { UIName = nameof(UILevel), UIItem = "Root/Battle/DrawCard", HideBGMask = true }] }, true);
    }

    void TakeAdvice()
    {
        if (UIGuid.HaveWakeGuid() || !GameLevelMgr.I.TakeAdvice(IsSpecial ? BattleType.SPECIAL_LEVEL : BattleType.LEVEL)) return;

        // The answer to a stage, and what makes stronger, take turns. Gold for half an army comes first, unless he has just let it lie.
        bool isDrawFirst = !IsSpecial && !advisesDraw && DrawAdvice.ComesBeforePlaces && !HasTold(DrawWay);
        bool isAnswered = !isDrawFirst && DoPlacesHelp && Window.PlacingGuide.Advise();
        bool isPoor = false;
        if (isAnswered)
            GamePlayerPrefs.SetByRole(ToldStageKey, Stage);
        else
            isPoor = !AdviseStrength() && LacksGold;

        Window.DrawCard.Advise(isAnswered && DrawAdvice.HasSpareGold ? "Guide_level_draw_again" : isPoor ? "Guide_level_draw_poor" : "");
    }

    bool HasTold(string way) => toldStage == Stage && told.Contains(way);

    /// <summary>More people, or stronger ones. Who has let something lie hears of the next, until he has heard of all.</summary>
    /// <returns>False if nobody is to be had, and only the places are left.</returns>
    bool AdviseStrength()
    {
        string[] ways = [.. WaysToGetStronger()];
        if (ways is [])
        {
            Window.PlacingGuide.Advise();
            return false;
        }

        if (toldStage != Stage || ways.All(told.Contains)) told.Clear();
        toldStage = Stage;
        string way = ways.First(way => !told.Contains(way));
        told.Add(way);
        Window.Hand.Point(way);
        return true;
    }

    /// <summary>What helps most comes first. Those who wait in the camp cost nothing, and stand nearest.</summary>
    /// <returns>The guides that lead there.</returns>
    IEnumerable<string> WaysToGetStronger()
    {
        var army = FormationGameData.I;
        if (army.MergesComeFirst) yield return "camp";
        if (!IsSpecial && !advisesDraw && DrawAdvice.IsBest) yield return DrawWay;
        if (!IsSpecial && (GameLevelMgr.I.CheckHaveHeroCanPutOnTeam() || GameLevelMgr.I.IsStrongerHeroWaiting)) yield return "heroes";
        if (!army.MergesComeFirst && army.IsStrengthInCamp()) yield return "camp";
        if (!IsSpecial && UIEra_CastleWidget.CheckCastleUpdate()) yield return "castle";
        if (!IsSpecial && HeroTab.TrainingHelpsInStages) yield return "train";
    }

    void TryTriggerGuideLevelDrawCard()
    {
        if (Stage != DrawGuideStage || GamePlayerPrefs.GetBoolByRole(UIFormationDrawCard.PrefKeyDrawCard)) return;

        BILog.UserFte("UILevel.DrawCardGuide", "UILevel");
        TeachOnce();
    }

    /// <summary>The first heroes have just joined, and wait where no player has looked so far.</summary>
    void ShowFirstHeroes()
    {
        if (Stage == HeroesGuideStage && !UIGuid.HaveWakeGuid() && GameLevelMgr.I.CheckHaveHeroCanPutOnTeam())
            TeachOnce();
    }

    /// <summary>What this stage brings for the first time.</summary>
    void TeachOnce()
    {
        string guide = $"{TriggerGuideEnum.EnterLevel}_{Stage}";
        if (GuideConfig.CheckGuideRecord(guide, out _)) return;

        GuideConfig.SaveGuideRecord(guide);
        Window.Hand.Point($"{Stage}");
    }

    void TryTriggerOptionalGuideLevelDrawCard()
    {
        if (MetaConfig.Level_Recruit_Fte.Contains(Stage) && DrawAdvice.CanDraw(1) && !UIGuid.HaveWakeGuid() && guidedDrawCardIdList.Add(Stage))
            GuideConfig.DoTriigerGuide(MetaConfig.Mercenary_Recruitment_Fte, noCheckSave: true);
    }
}
