using Game.Data;
using Game.Level;
using Game.Map;
using Formation = Dizi.Game.Data.GameData;

namespace Logic;

/// <summary>Keeps the stages in step with the server: fetches where the player stands, announces each stage and reports how it went.</summary>
public sealed class LAdventure : SessionIns<LAdventure>
{
    /// <summary>The keys of the two totals among the kills of a report.</summary>
    const int SoldierKills = 1, HeroKills = 2;

    AdventureState? startState;

    /// <summary>The record of the running stage.</summary>
    public AdventureProcess Process { get; } = new();

    /// <summary>A report is out and not yet answered.</summary>
    public bool WaitingForAck { get; private set; }

    /// <summary>The server has told the player's stage in this session.</summary>
    public bool IsAdventureAckBack { get; private set; }

    static GameData Data => GameData.I;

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
        MessageMgr.RegisterMsg<GetEggAck>(this, Data.HomeData.CalculateHomeHp);
        MessageMgr.RegisterMsg<AutoMergeAck>(this, answer => Data.MergeGameData.MerageCount = answer.times);
        MessageMgr.RegisterMsg<AdventureAutoFightNtf>(this, notice => Formation.LevelData.OnHangUpBattleNtf(notice.autoFight));
        Dizi.Game.FakeHand.FakeWarManage.I.InitHookReward();
        EventMgr.RegisterEvent(TEventType.RefreshVMAck, () => UpdateGold(PlayerAssetsMgr.I.GetVMCount(ConfigID.VM_Gold)), this);
    }

    /// <summary>Asks the server where the player stands.</summary>
    public void ResetStage() => MessageMgr.Send(new AdventureInfoReq());

    public void StageStart()
    {
        Data.CurrencyData.FlyingCoin = 0;
        MessageMgr.Send(new AdventureStageStartReq { stage = Data.LevelData.FieldLevel, timestamp = GameTime.LocalTime });
    }

    /// <summary>Reports the current stage, so call it before moving on. Until the server has told the stage, nothing is sent.</summary>
    public void StageFinish(bool pass, int nextStage, int numKillSoldier = 0, int numKillHero = 0, bool isSpecial = false, bool isAutoFight = false)
    {
        if (startState == null) return;

        Process.OnPass(pass, isSpecial ? Data.SpecialLevelData.CurrLevel : Data.LevelData.FieldLevel, nextStage);
        Process.killNum[SoldierKills] = numKillSoldier;
        Process.killNum[HeroKills] = numKillHero;
        Data.RandomData.ResetSeeds(nextStage);
        MessageMgr.Send(new AdventureStageFinishReq
        {
            initState = startState,
            nowState = GetAdventureState(),
            process = Process,
            timestamp = GameTime.LocalTime,
            special = isSpecial,
            autoFight = isAutoFight,
        });

        BeginRecord();
        WaitingForAck = true;
    }

    public AdventureState GetAdventureState() => new() { curStage = Data.LevelData.FieldLevel, lastBuffTime = -1 };

    /// <summary>Corrects the server's gold by what the running stage has won and spent, but for the coins that are still flying.</summary>
    public void UpdateGold(long assetCnt) =>
        Data.CurrencyData.TotalGold = Math.Max(0, assetCnt + Process.GetDeltaCoin() - Data.CurrencyData.FlyingCoin);

    /// <summary>At a restart: the next answer sets everything up again.</summary>
    public void ClearAdventureAck()
    {
        IsAdventureAckBack = WaitingForAck = false;
        startState = null;
        if (Dizi.GameLevelMgr.I.gameLevel is not { } level) return;

        level.IsAutoHangUpBattle = false;
        level.StartHangUpBattleLevel = level.ContinuousCountHangUpBattle = 0;
    }

    static void SetUpFormationGame()
    {
        Formation.ServerData.Init();
        Formation.LevelData.Init();
        Dizi.GameLevelMgr.I.Init();
        Dizi.InputMgr.I.Init();
        Dizi.TerrainMgr.I.Init();
    }

    static void StoreFormationState(AdventureInfoAck info)
    {
        Formation.CurrencyData.LoseBattleTotalGold = info.GetCoinOnLose;
        Formation.CurrencyData.LoseBattleTotalExp = info.GetExpOnLose;
        Formation.HeroData.GoldNumCha = info.RandomSoliderTimes;
        Formation.HeroData.LuckyValue = info.LuckVal;
        Formation.HeroData.LuckRewards = info.LuckRewards;
        Data.SpecialLevelData.UpdateSpecialProcess(info.SpecialAdv);
        Formation.LevelData.OnHangUpBattleNtf(info.autoFight);
    }

    void OnAdventureInfoAck(AdventureInfoAck info)
    {
        FieldVisit.I.End();
        Data.LevelData.CurrGameLevel = info.curStage;
        Data.CurrencyData.TotalGold = info.coin;
        StoreFormationState(info);
        LOfflineRevenue.I.UpdateOfflineRevenue();
        SetGameInit();

        LEvolution.I.InitData(info.evoInfos);
        Data.UnlockData.RefreshData = true;
        Data.UnlockData.MaxLevel = info.maxStage;
        MapManager.I.MapOperationIsFirstInGame(false);
        BeginRecord();

        if (!IsAdventureAckBack && info.curStage > 1) MapManager.I.PlayLevelBgm();
        IsAdventureAckBack = true;
        UIMainPopup.I?.UpdateMainUIInfo(IsFromAdventureAck: true);
        Data.ActivityData.OnAdventureInfoAck();
    }

    void SetGameInit()
    {
        if (IsAdventureAckBack)
            Dizi.GameLevelMgr.I.gameLevel?.ArmyRecovery();
        else
            SetUpFormationGame();
    }

    void BeginRecord()
    {
        startState = GetAdventureState();
        Process.Reset();
    }

    void OnStageStartAck(AdventureStageStartAck answer)
    {
        if (answer.errCode == ErrCode.ErrCodeSuccess)
            UpdateGold(answer.coin);
        else
            D.Error($"[adv_logic]error on stage start ack, errcode={answer.errCode}");
    }

    void OnStageFinishAck(AdventureStageFinishAck answer)
    {
        WaitingForAck = false;
        if (answer.errCode != ErrCode.ErrCodeSuccess)
        {
            D.Error($"[adv_logic]error on stage finish ack, errcode={answer.errCode}");
            FloatTips.FloatKey("Stage_verification_failed");
            return;
        }

        Formation.CurrencyData.LoseBattleTotalGold = answer.GetCoinOnLose;
        Formation.CurrencyData.LoseBattleTotalExp = answer.GetExpOnLose;
        UpdateGold(answer.coin);
    }
}
