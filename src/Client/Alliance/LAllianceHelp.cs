using Dizi.Game.Sprite.Fight;
using Dizi.Game.Utils;
using Game.Level;

namespace Logic;

public enum UnionHelpState { None, Restoreing, SpeedUping, CanUse }

/// <summary>Members help each other. Each help brings energy, and a full one lets fights run at double speed for a while.</summary>
public sealed class LAllianceHelp : SessionIns<LAllianceHelp>
{
    /// <summary>In milliseconds: so long a request stays listed after the player has helped.</summary>
    public const int DelTime = 600_000;

    const int FastPace = 2;

    bool isFast;

    /// <summary>The server's day of which the player's own requests were counted.</summary>
    long countedDay;

    public UnionHelpState CurState { get; private set; }

    /// <summary>The time that is left at double speed, in milliseconds.</summary>
    public long RemianTime { get; private set; }

    /// <summary>The points that are left of it.</summary>
    public long RemianEnergy { get; private set; }

    /// <summary>The part that is left of it, from 0 to 1.</summary>
    public float EnergyProgress { get; private set; }

    public int HelpedCount => Data.HelpedCount;
    public bool IsHelping => Data.IsHelping;

    /// <summary>The requests of others, also those that the player has just helped.</summary>
    public List<UnionHelpInfo> HelpList =>
        [.. OfOthers.Where(request => !Data.HelpedAt.TryGetValue(request.ID, out long time) || GameTime.Time - time < DelTime)];

    /// <summary>How many others still wait for the player's help.</summary>
    public int HelpListCount => OfOthers.Count(request => !Data.IsHelped(request.ID));

    static AllianceHelpGameData Data => AllianceGameData.I.AllianceHelp;

    static IEnumerable<UnionHelpInfo> OfOthers => Data.HelpDic.Values.Where(request => request.playerID != LPlayer.I.PlayerID);

    public void Init()
    {
        HearAnswers();
        ReqUnionHelpList();
        countedDay = 0;
        CountByDay();
        CheckState();
        FrameUpdateMgr.RegisterPerSecondFunListUpdate(this, _ =>
        {
            CountByDay();
            CheckState();
        });
        FrameUpdateMgr.RegisterRenderingUpdate(this, _ => KeepPace());
    }

    public void ReqUnionHelpList() => MessageMgr.Send(new UnionHelpListReq());

    /// <summary>Asks the alliance for help.</summary>
    public void ReqUnionHelpApply() => MessageMgr.Send(new UnionHelpApplyReq());

    public void ReqUnionHelp(params List<long> ids) => MessageMgr.Send(new UnionHelpReq { IDs = ids });

    public void ReqHelpAll()
    {
        List<long> waiting = [.. HelpList.Select(request => request.ID).Where(id => !Data.IsHelped(id))];
        if (waiting.Count > 0) ReqUnionHelp(waiting);
    }

    /// <summary>Spends the full energy.</summary>
    public void ReqCostSpeedUpPoint() => MessageMgr.Send(new CostSpeedUpPointReq());

    /// <summary>The player has helped with it.</summary>
    public static bool IsHelped(UnionHelpInfo request) => Data.IsHelped(request.ID);

    protected override void OnSessionEnd()
    {
        if (isFast) GameLevelUtils.ResetTimeBaseRate();
    }

    void HearAnswers()
    {
        MessageMgr.RegisterMsg<UnionHelpListAck>(this, ack =>
        {
            Data.Replace(ack.infos);
            EventMgr.FireEvent(TEventType.UnionHelpListAck);
        });
        MessageMgr.RegisterMsg<UnionHelpNtf>(this, notice =>
        {
            Data.Update([notice.info]);
            EventMgr.FireEvent(TEventType.UnionHelpNtf);
        });
        MessageMgr.RegisterMsg<UnionHelpDelNtf>(this, notice =>
        {
            Data.Del(notice.ids);
            EventMgr.FireEvent(TEventType.UnionHelpDelNtf);
        });
        MessageMgr.RegisterMsg<UnionHelpAck>(this, OnUnionHelpAck);
        MessageMgr.RegisterMsg<UnionHelpCountAck>(this, ack =>
        {
            Data.HelpedCount = ack.count;
            Data.IsHelping = ack.helping;
            EventMgr.FireEvent(TEventType.UnionHelpCountAck);
        });
        MessageMgr.RegisterMsg<UnionHelpApplyAck>(this, ack =>
        {
            bool isDone = ack.errCode == ErrCodeSuccess;
            if (isDone)
            {
                Data.HelpedCount = ack.count;
                Data.IsHelping = true;
                EventMgr.FireEvent(TEventType.AllianceSeekUnionHelpAck);
            }
            EventMgr.FireEvent(TEventType.UnionHelpApplyAck, isDone);
        });
        MessageMgr.RegisterMsg<UnionHelpStatusNtf>(this, notice =>
        {
            Data.IsHelping = notice.helping;
            EventMgr.FireEvent(TEventType.UnionHelpCountAck);
        });
        MessageMgr.RegisterMsg<UnionHelpNoticeNtf>(this, notice =>
            FloatTips.FloatMsg(LocalizationMgr.Format("Alliance_Help_Toast5", notice.name, MetaConfig.AllianceHelpAllyPoints)));
        MessageMgr.RegisterMsg<CostSpeedUpPointAck>(this, ack =>
        {
            if (ack.errCode != ErrCodeSuccess) return;

            CheckState();
            EventMgr.FireEvent(TEventType.CostSpeedUpPointAck);
        });
    }

    static void OnUnionHelpAck(UnionHelpAck answer)
    {
        var helped = Data.Help(answer.IDs);
        EventMgr.FireEvent(TEventType.UnionHelpAck);
        foreach (var request in helped)
            FloatTips.FloatMsg(LocalizationMgr.Format("Alliance_Help_Toast1", request.head?.name ?? ""));
    }

    /// <summary>With each day of the server the player may ask for help again.</summary>
    void CountByDay()
    {
        long today = GameTime.Time / TimeSpan.MillisecondsPerDay;
        if (today == countedDay) return;

        countedDay = today;
        MessageMgr.Send(new UnionHelpCountReq());
    }

    void CheckState()
    {
        if (PlayerAssetsMgr.I.GetHelpEnergyRestore() is not { } energy) return;

        const int second = 1000;
        RemianTime = (energy.grow?.lastGrowTs ?? 0) - GameTime.Time;
        if (RemianTime >= second && LPlayer.I.IsPlayerInUnion())
        {
            float pointsPerSecond = MetaConfig.AllianceHelpPointsPerSecond;
            EnergyProgress = RemianTime / (energy.grow!.growMax / pointsPerSecond * second);
            RemianEnergy = (long)(pointsPerSecond * (RemianTime / second));
            ChangeState(UnionHelpState.SpeedUping);
            return;
        }

        PlayerAssetsMgr.I.GetShowHelpEnergy(out long now, out long full);
        ChangeState(now < full ? UnionHelpState.Restoreing : UnionHelpState.CanUse);
    }

    void ChangeState(UnionHelpState state)
    {
        if (state == CurState) return;

        CurState = state;
        EventMgr.FireEvent(TEventType.UnionHelpStateChange);
    }

    /// <summary>Only fights run faster, and only as long as the energy lasts. What an offer has made faster stays as it is.</summary>
    void KeepPace()
    {
        bool isFighting = SceneBattleManager.I.IsFighting || FieldVisit.I.IsOn && !AdEventGameData.I.CheckEventState(AdEventEnum.SpeedGame);
        bool shouldBeFast = CurState == UnionHelpState.SpeedUping && isFighting;
        if (shouldBeFast == isFast) return;

        isFast = shouldBeFast;
        if (isFast)
            GameLevelUtils.SetTimeBaseRate(FastPace);
        else
            GameLevelUtils.ResetTimeBaseRate();
    }
}
