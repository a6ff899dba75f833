namespace Logic;

[Later("Activity")]
public sealed class LSeason : SessionIns<LSeason>
{
    public int SeasonId => 0;
}
