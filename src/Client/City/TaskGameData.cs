namespace Game.Data;

[Later("City")]
public sealed class TaskGameData
{
    public EraInfo? EraTaskData { get; set; }
}
