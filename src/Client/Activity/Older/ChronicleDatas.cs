namespace Game.Data;

/// <summary>A chapter of the chronicle.</summary>
public sealed class ChronicleDatas()
{
    const int UncountedTargetType = 10;

    public int cfgId;
    public CChronicle? cfg;
    public int process;

    /// <summary>The count at which the goal is reached.</summary>
    public int target;

    /// <summary>Progress towards the goal, from 0 to 1.</summary>
    public float processValue;

    public ChronicleStatusEnum status;
    public TaskChronicleStateEnum taskStatus;

    /// <summary>Remaining time in milliseconds when the server answered; -1 if there is none.</summary>
    public long lastTime;

    /// <summary>Server time in milliseconds at which the goal was reached; -1 if it hasn't been.</summary>
    public long finishTime;

    public ChronicleDatas(int cfgId, int process, int status, long lastTime, long finishTime, int taskState) : this() =>
        UpdateData(cfgId, process, status, lastTime, finishTime, taskState);

    public void UpdateData(int cfgId, int process, int status, long lastTime, long finishTime, int taskState)
    {
        this.cfgId = cfgId;
        cfg = CH<CChronicle>.I(cfgId);

        this.process = process;
        target = cfg is null or { TargetType: UncountedTargetType } ? 1 : Math.Max(1, cfg.Count);
        processValue = Math.Clamp((float)process / target, 0, 1);

        this.lastTime = lastTime < 1 ? -1 : lastTime;
        this.finishTime = finishTime < 1 ? -1 : finishTime;

        taskStatus = (TaskChronicleStateEnum)taskState;
        this.status = taskStatus switch
        {
            TaskChronicleStateEnum.None => ChronicleStatusEnum.None,
            TaskChronicleStateEnum.Going => ChronicleStatusEnum.Going,
            TaskChronicleStateEnum.TimeFail => ChronicleStatusEnum.Fail,
            _ => (ChronicleStatusEnum)status,
        };
    }
}

public enum ChronicleStatusEnum { None, CanGet, HasGet, Fail, LevelNotEnough, Going }

public enum TaskChronicleStateEnum { None, Going, Achieve, TimeFail }
