namespace Logic;

[Later("Activity")]
public sealed class Activity
{
    public bool Visible => false;
    public ActivityBrief Brief { get; } = new();
    public ActivityContent? Content => null;
}

[Later("Activity")]
public sealed class ActivityBrief
{
    public ActivityState CurrentState => ActivityState.Close;
}

public enum ActivityState { UnStart, ForeCast, Going, End, Close }

[Later("Activity")]
public sealed class ActivityContent
{
    public int RedNum => 0;
}
