namespace Logic;

[Later("Activity")]
public sealed class Activity
{
    public bool Visible => false;
    public ActivityBrief Brief { get; } = new();
}

[Later("Activity")]
public sealed class ActivityBrief
{
    public ActivityState CurrentState => ActivityState.Close;
}

public enum ActivityState { UnStart, ForeCast, Going, End, Close }
