using Game.Level;
using FormationLevelData = Dizi.Game.Data.LevelGameData;
using FormationLoot = Dizi.Game.Data.CurrencyGameData;
using HeroGameData = Dizi.Game.Data.HeroGameData;
using SceneBattleManager = Dizi.Game.Sprite.Fight.SceneBattleManager;
using ServerGameData = Dizi.Game.Data.ServerGameData;

namespace Logic;

/// <summary>Synchronizes the stages with the server: requests the player's progress, announces each stage and reports its result.</summary>
public sealed class LAdventure : SessionIns<LAdventure>
{
    /// <summary>Keys of the two totals in a report's list of kills.</summary>
    const int SoldierKills = 1, HeroKills = 2;

    /// <summary>The player's progress when <see cref="Process"/> was last reset. Null until the server has sent it.</summary>
    AdventureState? startState;

    /// <summary>Number of event tokens at the last report or answer. The server adds new ones before it answers.</summary>
    long tokensBefore;

    /// <summary>The record of the current stage.</summary>
    public AdventureProcess Process { get; } = new();

    /// <summary>Whether the last report hasn't been answered yet.</summary>
    public bool WaitingForAck { get; private set; }

    /// <summary>Whether the server has refused the last report, so that the fight has earned nothing.</summary>
    public bool IsReportRefused { get; private set; }

    /// <summary>Whether the server has sent the player's stage in this session.</summary>
    public bool IsAdventureAckBack => startState != null;

    static long TokenCount => ActivityExchangeModule.Tokens?.val ?? 0;

    public void OnEnterGame()
    {
        InitNetMessage();
        ResetStage();
        MessageMgr.Send(new GetEggReq());
    }

    public void InitNetMessage()
    {
        MessageMgr.RegisterMsg<AdventureInfoAck>(this, OnAdventureInfoAck);
        MessageMgr.RegisterMsg<AdventureStageStartAck>(this, OnStageStartAck);
        MessageMgr.RegisterMsg<AdventureStageFinishAck>(this, OnStageFinishAck, silentRefusal: true);
        MessageMgr.RegisterMsg<AdventureInfoChangeNtf>(this, _ => ResetStage());
        MessageMgr.RegisterMsg<GetEggAck>(this, HomeGameData.I.CalculateHomeHp);
        MessageMgr.RegisterMsg<AutoMergeAck>(this, answer => AutoMergeGameData.I.MerageCount = answer.times);
        MessageMgr.RegisterMsg<AdventureAutoFightNtf>(this, notice => FormationLevelData.I.OnHangUpBattleNtf(notice.autoFight));
        Dizi.Game.FakeHand.FakeWarManage.I.InitHookReward();
        EventMgr.RegisterEvent(TEventType.RefreshVMAck, OnAssetsChanged, this);
    }

    /// <summary>
    /// Requests the player's progress. To the server, this also means that a visit to the merge field has ended. Otherwise, the next stages
    /// would count as levels there.
    /// </summary>
    public void ResetStage() => RequestOutbox.I.Send(new AdventureInfoReq(), isKept: false);

    public void StageStart()
    {
        CurrencyGameData.I.FlyingCoin = 0;
        MessageMgr.Send(new AdventureStageStartReq { stage = LevelGameData.I.FieldLevel, timestamp = GameTime.LocalTime });
    }

    /// <summary>
    /// Reports the current stage, so call this before changing it. Sends nothing until the server has sent the player's stage.
    /// </summary>
    public void StageFinish(
        bool pass, int nextStage, int numKillSoldier = 0, int numKillHero = 0, bool isSpecial = false, bool isAutoFight = false)
    {
        if (startState == null) return;

        int stage = isSpecial ? SpecialLevelGameData.I.CurrLevel : LevelGameData.I.FieldLevel;
        Process.OnPass(pass, stage, nextStage);
        if (pass && FieldVisit.I.IsOn) FieldVisit.I.OnVictory(stage);

        Process.killNum[SoldierKills] = numKillSoldier;
        Process.killNum[HeroKills] = numKillHero;
        RandomGameData.I.ResetSeeds(nextStage);

        var report = new AdventureStageFinishReq
        {
            initState = startState,
            nowState = GetAdventureState(),
            process = Process,
            timestamp = GameTime.LocalTime,
            special = isSpecial,
            autoFight = isAutoFight,
        };

        // A visit to the field ends with the program. If its report were sent later, it would count as a stage.
        RequestOutbox.I.Send(report, isKept: !FieldVisit.I.IsOn);

        BeginRecord();
        tokensBefore = TokenCount;
        WaitingForAck = true;
        IsReportRefused = false;
    }

    public AdventureState GetAdventureState() => new() { curStage = LevelGameData.I.FieldLevel, lastBuffTime = -1 };

    /// <summary>
    /// Adjusts the server's amount of gold by what was earned and spent on the merge field's current level, except for coins that are still
    /// flying.
    /// </summary>
    public void UpdateGold(long assetCnt) =>
        CurrencyGameData.I.TotalGold = Math.Max(0, assetCnt + Process.GetDeltaCoin() - CurrencyGameData.I.FlyingCoin);

    /// <summary>Called at a restart, so that the next answer sets everything up again.</summary>
    public void ClearAdventureAck()
    {
        WaitingForAck = false;
        startState = null;
        if (Dizi.GameLevelMgr.I.gameLevel is not { } level) return;

        level.IsAutoHangUpBattle = false;
        level.ResetHangUpRun();
    }

    static void SetUpFormationGame()
    {
        ServerGameData.I.Init();
        FormationLevelData.I.Init();
        Dizi.GameLevelMgr.I.Init();
        Dizi.InputMgr.I.Init();
        Dizi.TerrainMgr.I.Init();
    }

    static void StoreFormationState(AdventureInfoAck info)
    {
        FormationLoot.I.LoseBattleTotalGold = info.GetCoinOnLose;
        FormationLoot.I.LoseBattleTotalExp = info.GetExpOnLose;
        HeroGameData.I.GoldNumCha = info.RandomSoliderTimes;
        HeroGameData.I.LuckyValue = info.LuckVal;
        HeroGameData.I.LuckRewards = info.LuckRewards;
        SpecialLevelGameData.I.UpdateSpecialProcess(info.SpecialAdv);
        FormationLevelData.I.OnHangUpBattleNtf(info.autoFight);
    }

    void OnAssetsChanged() => UpdateGold(PlayerAssetsMgr.I.GetVMCount(ConfigID.VM_Gold));

    void OnAdventureInfoAck(AdventureInfoAck info)
    {
        bool isFirst = !IsAdventureAckBack;
        FieldVisit.I.End();
        LevelGameData.I.CurrGameLevel = info.curStage;
        CurrencyGameData.I.TotalGold = info.coin;
        StoreFormationState(info);
        LOfflineRevenue.I.UpdateOfflineRevenue();
        SetGameInit();

        LEvolution.I.InitData(info.evoInfos);
        UnLockGameData.I.RefreshData(info.maxStage);
        MapManager.I.MapOperationIsFirstInGame(false);
        BeginRecord();

        if (isFirst && info.curStage > 1) MapManager.I.PlayLevelBgm();
        EventMgr.FireEvent(TEventType.StageInfoReceived);
        ActivityGameData.I.OnAdventureInfoAck();
    }

    void SetGameInit()
    {
        // During a fight or in the arena, new enemies would only stand around. The right ones are placed before the next fight.
        if (!IsAdventureAckBack)
            SetUpFormationGame();
        else if (!SceneBattleManager.I.IsInBattle && SceneBattleManager.ImageArmy == null)
            Dizi.GameLevelMgr.I.gameLevel?.ArmyRecovery();
    }

    void BeginRecord()
    {
        startState = GetAdventureState();
        Process.Reset();
    }

    void OnStageStartAck(AdventureStageStartAck answer)
    {
        if (answer.errCode == ErrCodeSuccess)
            UpdateGold(answer.coin);
        else
            D.Error($"[adv_logic]error on stage start ack, errcode={answer.errCode}");
    }

    void OnStageFinishAck(AdventureStageFinishAck answer)
    {
        WaitingForAck = false;
        IsReportRefused = answer.errCode != ErrCodeSuccess;
        if (IsReportRefused)
        {
            D.Error($"[adv_logic]error on stage finish ack, errcode={answer.errCode}");
            FloatTips.FloatKey("Stage_verification_failed");
            return;
        }

        FormationLoot.I.LoseBattleTotalGold = answer.GetCoinOnLose;
        FormationLoot.I.LoseBattleTotalExp = answer.GetExpOnLose;
        FormationLoot.I.HangUpTokens += TokenCount - tokensBefore;
        tokensBefore = TokenCount;
        UpdateGold(answer.coin);
    }
}
