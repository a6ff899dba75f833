namespace Logic;

[Later("Activity")]
public sealed class LSeason : Ins<LSeason>
{
    public int SeasonId => 0;
}
