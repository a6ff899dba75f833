using Dizi.Game.Sprite.Fight;
using Dizi.Game.Utils;
using Game.Level;

namespace Logic;

public enum UnionHelpState { None, Restoreing, SpeedUping, CanUse }

// Energy, which regenerates and rises when others help the player. Once full, it can be used to run fights at double speed for a while.
public sealed partial class LAllianceHelp
{
    const int FastRate = 2;

    bool isFast;

    public UnionHelpState CurState { get; private set; }

    /// <summary>Remaining time at double speed, in milliseconds; 0 or less if there is none.</summary>
    public long RemianTime { get; private set; }

    /// <summary>Remaining energy points while fights run at double speed.</summary>
    public long RemianEnergy { get; private set; }

    /// <summary>Remaining share of the energy while fights run at double speed, from 0 to 1.</summary>
    public float EnergyProgress { get; private set; }

    /// <summary>Fights in the merge field keep their speed if a special offer has already made them faster.</summary>
    static bool CanSpeedUpField => FieldVisit.I.IsOn && !AdEventGameData.I.CheckEventState(AdEventEnum.SpeedGame);

    /// <summary>Spends the full energy.</summary>
    public void ReqCostSpeedUpPoint() => MessageMgr.Send(new CostSpeedUpPointReq());

    protected override void OnSessionEnd()
    {
        if (isFast) GameLevelUtils.ResetTimeBaseRate();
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

    /// <summary>Speeds the game up during fights, as long as the energy lasts.</summary>
    void AdjustSpeed()
    {
        bool canSpeedUp = SceneBattleManager.I.IsFighting || CanSpeedUpField;
        bool shouldBeFast = CurState == UnionHelpState.SpeedUping && canSpeedUp;
        if (shouldBeFast == isFast) return;

        isFast = shouldBeFast;
        if (isFast)
            GameLevelUtils.SetTimeBaseRate(FastRate);
        else
            GameLevelUtils.ResetTimeBaseRate();
    }

    void OnEnergySpent(CostSpeedUpPointAck answer)
    {
        if (answer.errCode != ErrCodeSuccess) return;

        CheckState();
        EventMgr.FireEvent(TEventType.CostSpeedUpPointAck);
    }
}
