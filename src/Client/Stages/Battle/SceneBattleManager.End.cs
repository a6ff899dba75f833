using Dizi.UI;
using static Dizi.Game.Sprite.SpriteCampEnum;
using CurrencyGameData = Dizi.Game.Data.CurrencyGameData;
using LevelGameData = Dizi.Game.Data.LevelGameData;
using MainLevelData = Game.Data.LevelGameData;

namespace Dizi.Game.Sprite.Fight;

// The end of a fight, and its result.
public sealed partial class SceneBattleManager
{
    /// <summary>Ends the fight. Has no effect if none is running.</summary>
    public void FightEnd(SpriteCampEnum winCamp)
    {
        if (!IsFighting) return;

        Phase = BattlePhase.Done;
        IsWin = winCamp == CAMP_SELF;
        PlayerArmyStopPlayEffect();
        EnemyArmyStopPlayEffect();
        Cheer(IsWin ? CAMP_SELF : CAMP_ENEMY);

        bool isArena = FightType == BattleType.ARENA;
        StartRoutine(isArena ? ShowArenaFightEndEffect() : ShowFightEndEffect());
        FightingCamController.I.Dispose();
        EventMgr.FireEvent(isArena ? TEventType.ArenaBattleOver : TEventType.LevelBattleOver);
    }

    public void ShowResult()
    {
        WndMgr.Hide<UILevel>();
        if (FightType == BattleType.SPECIAL_LEVEL)
            WndMgr.Show<UISpecialSettlement>(SettlementData);
        else
            WndMgr.Show<UISettlement>(SettlementData);
    }

    static void Cheer(SpriteCampEnum camp)
    {
        foreach (var unit in SpriteManager.I[camp].Active)
            if (unit.IsStanding) unit.StateComp.Win();
    }

    /// <summary>Completes the fight. Then shows its result or, in the background, starts the next fight of the series.</summary>
    IEnumerator ShowFightEndEffect()
    {
        var level = Level!;
        bool isAutoFight = FightType == BattleType.LEVEL && level.IsAutoHangUpBattle;
        Conclude(level, isAutoFight);

        // During the pause, the player may leave and let the series continue in the background.
        if (!IsBackgroundBattle) yield return Wait.Seconds(GameConfig.FIGHT_END_DELAY_SHOW_EFFECT_TIME);

        if (!IsBackgroundBattle && LAdventure.I.IsReportRefused)
            LeaveWithoutResult();
        else if (!IsBackgroundBattle)
            ShowResult();
        else if (isAutoFight && level.IsAutoHangUpBattle)
            StartAutoBattleInBackground();
    }

    /// <summary>Called if the server has refused the report. A result would list rewards that the player hasn't received.</summary>
    void LeaveWithoutResult()
    {
        SettlementData = null;
        EventMgr.FireEvent(TEventType.LevelBattleRefused);
    }

    /// <summary>Reports the fight to the server, creates its result and, after a victory, moves the player to the next stage.</summary>
    void Conclude(GameLevel level, bool isAutoFight)
    {
        bool isSpecial = FightType == BattleType.SPECIAL_LEVEL;
        Report(isSpecial, isAutoFight);
        if (!IsWin) CurrencyGameData.I.DeductExcess();
        LossAdvice.I.RecordResult(FightType, IsWin);
        if (isAutoFight) CountHangUp(level);

        // A fight that follows automatic ones belongs to their series, even if the player has taken control.
        SettlementData = CreateSettlement(isChangeHangUpState: isAutoFight || level.ContinuousCountHangUpBattle > 0);

        SpriteManager.I.ClearAreaSprite();
        if (IsWin) Advance(isSpecial);
    }

    static IEnumerator ShowArenaFightEndEffect()
    {
        ArenaGameData.I.ArenaChallengeOverReq(IsWin);
        yield return Wait.Seconds(GameConfig.ARENA_FIGHT_END_DELAY_SHOW_EFFECT_TIME);

        WndMgr.Hide<UIArenaBattle>();
        WndMgr.Show<UIArenaSettlement>();
        SpriteManager.I.ClearAreaSprite();
    }

    static void Report(bool isSpecial, bool isAutoFight)
    {
        var special = SpecialLevelGameData.I;
        var loot = CurrencyGameData.I;
        int nextStage = (isSpecial, IsWin) switch
        {
            (true, true) => special.NextLevel,
            (true, false) => special.CurrLevel,
            (false, true) => LevelGameData.I.CurrGameLevel + 1,
            (false, false) => LevelGameData.I.CurrGameLevel,
        };
        LAdventure.I.StageFinish(IsWin, nextStage, loot.levelDieCount, loot.levelDieHeroCount, isSpecial, isAutoFight);
    }

    static void CountHangUp(GameLevel level)
    {
        LevelGameData.I.HangUpUsedCountAddByOne();
        level.ContinuousCountHangUpBattle++;

        // A player who wins the last stage should see the victory, instead of fighting there again.
        bool hasWonAll = IsWin && LevelGameData.I.CurrGameLevel == TableSet.Current.All<CLevel>()[^1].Id;
        if (hasWonAll || LevelGameData.I.HangUpLeftCount < 1) level.IsAutoHangUpBattle = false;
    }

    static UISettlementData CreateSettlement(bool isChangeHangUpState) => new()
    {
        isWin = IsWin,
        story = FightRecord.I.Describe(IsWin),
        curLv = LevelGameData.I.CurrGameLevel,
        killedGold = CurrencyGameData.I.levelGold,
        killedExp = CurrencyGameData.I.levelExp,
        totalFailedGold = CurrencyGameData.I.LoseBattleTotalGold,
        totalFailedExp = CurrencyGameData.I.LoseBattleTotalExp,
        tokensBefore = ActivityExchangeModule.Tokens?.val ?? 0,
        isChangeHangUpState = isChangeHangUpState,
    };

    static void Advance(bool isSpecial)
    {
        if (isSpecial)
        {
            SpecialLevelGameData.I.Pass();
        }
        else
        {
            MainLevelData.I.CurrGameLevel++;
            UnLockGameData.I.Reach(MainLevelData.I.CurrGameLevel);
        }

        BILog.UserEvent("LevelUpdate", new JsonBIObj("currentLevel", $"{LevelGameData.I.CurrGameLevel}"), isModuleBI: false);
    }
}
